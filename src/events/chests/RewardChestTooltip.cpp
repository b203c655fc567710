#include "events/chests/RewardChestTooltip.h"

#include <algorithm>

#include "content/characters/CollectNpcGraphicController.h"
#include "content/characters/CollectionNpcGraphicLoader.h"
#include "content/characters/WumpleThumbnailIconDatabase.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Layout.h"
#include "events/minimap/MinimapEventManager.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/texts/Localization.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/PossibleRewards.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(RewardChestTooltip);

namespace {

void SetRow(engine::GameObject& row, engine::Text& label, int low, int high, const std::string& before,
            const std::string& after = {}) {
  row.SetActive(low > 0 || high > 0);
  label.SetText(before + std::to_string(low) + (low == high ? "" : "-" + std::to_string(high)) + after);
}

}  // namespace

void RewardChestTooltip::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_animator", m_animator);
  f("m_panel", m_panel);
  f("m_coinsRow", m_coinsRow);
  f("m_unlimitedHeartsRow", m_unlimitedHeartsRow);
  f("m_boostersRow", m_boostersRow);
  f("m_npcRow", m_npcRow);
  f("m_wumpleberriesRow", m_wumpleberriesRow);
  f("m_coinsText", m_coinsText);
  f("m_wumpleberriesText", m_wumpleberriesText);
  f("m_boostersText", m_boostersText);
  f("m_unlimitedHeartsText", m_unlimitedHeartsText);
  f("m_npcWumpleImage", m_npcWumpleImage);
  f("m_npcWumpleName", m_npcWumpleName);
  f("m_npcDecorationName", m_npcDecorationName);
  f("m_npcDecorationImage", m_npcDecorationImage);
}

void RewardChestTooltip::SetIsOn(bool isOn) {
  const bool wasOn = std::exchange(m_isOn, isOn);
  if (m_animator && m_animator->IsActiveAndEnabled()) m_animator->SetBool(isOnKey, isOn);
  if (isOn && !wasOn) KeepOnScreen();
}

void RewardChestTooltip::KeepOnScreen() {
  const engine::Canvas* canvas = m_panel->GetCanvas();
  if (!canvas) return;
  engine::MarkLayoutChanged();
  engine::Canvas::UpdateLayouts();
  const engine::Rect screen = canvas->Root().SafeArea();
  const float x = canvas->Root().GetTransform().ToLocal(GetTransform().Position()).x;
  const float reach = m_panel->Width() / 2 + 16;
  const float fitting = std::max(screen.x + reach, std::min(x, screen.Max().x - reach));
  m_panel->SetAnchoredPosition({fitting - x, m_panel->AnchoredPosition().y});
}

void RewardChestTooltip::SetContent(const PossibleRewards& rewards, bool checkActiveEventNPC) {
  SetRow(*m_coinsRow, *m_coinsText, rewards.minCoins, rewards.maxCoins, "x");
  SetRow(*m_wumpleberriesRow, *m_wumpleberriesText, rewards.minWumpleberries, rewards.maxWumpleberries, "x");
  SetRow(*m_boostersRow, *m_boostersText, rewards.minAnyBooster, rewards.maxAnyBooster, "x");
  SetRow(*m_unlimitedHeartsRow, *m_unlimitedHeartsText, rewards.minUnlimitedHearts,
         rewards.maxUnlimitedHearts, "", Localization::GetText("HoursAbbreviation"));
  m_npcRow->SetActive(rewards.hasNpc || (checkActiveEventNPC && ActiveEventHasNpc()));
}

bool RewardChestTooltip::ActiveEventHasNpc() {
  const auto event = MinimapEventManager::ShownEvent();
  const std::string prize = event ? MinimapEventManager::Instance()->GetNpcReward(*event) : "";
  return !prize.empty() && SetNpcContent(prize);
}

bool RewardChestTooltip::SetNpcContent(const std::string& npcid) {
  if (npcid.empty()) return true;
  const BasePlaceableData* npc = WumpleDatabase::Instance()->TryGetBasePlaceableData(npcid);
  if (!npc) return false;
  const bool isCharacter = WumpleDatabase::Instance()->HasWumpleData(npcid);
  if (isCharacter && Contains(VuvavedSaveService::Record()->unlockedNPCs, npcid)) return false;
  auto picture = isCharacter ? WumpleThumbnailIconDatabase::Instance().GetSprite(npcid)
                             : CollectionNpcGraphicLoader::GetDecorationThumbnailSprite(npcid);
  if (!picture || npc->nameLocalizationId.empty()) return false;

  SetShown(m_npcWumpleName, isCharacter);
  SetShown(m_npcWumpleImage, isCharacter);
  SetShown(m_npcDecorationName, !isCharacter);
  SetShown(m_npcDecorationImage, !isCharacter);
  SetLabel(isCharacter ? m_npcWumpleName : m_npcDecorationName,
           Localization::GetText(npc->nameLocalizationId));
  (isCharacter ? m_npcWumpleImage : m_npcDecorationImage)->SetSprite(std::move(picture));
  return true;
}

}  // namespace game
