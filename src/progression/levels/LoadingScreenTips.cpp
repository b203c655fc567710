/*
 * Shows a random tip that suits the player's progress, once on creation and again whenever the
 * surrounding loading popup starts its intro.
 */
#include "progression/levels/LoadingScreenTips.h"

#include "engine/canvas/Text.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/texts/Localization.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/menus/LoadingPopup.h"

namespace game {

ENGINE_COMPONENT(LoadingScreenTips);

void LoadingScreenTips::Tip::Fields(engine::Fields& f) {
  f("key", key);
  f("requiredLevel", requiredLevel);
}

void LoadingScreenTips::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_tips", m_tips);
  f("m_tipsText", m_tipsText);
}

void LoadingScreenTips::OnCreate() {
  // Comes before the search for the popup, so the text is filled even where there is none.
  ShowRandomTip();
  if (auto* popup = Object().GetInParents<LoadingPopup>())
    popup->IntroStartEvent.Add(this, &LoadingScreenTips::OnWaitBegins);
}

const LoadingScreenTips::Tip* LoadingScreenTips::GetRandomTip() const {
  const VuvavedSaveService* service = VuvavedSaveService::Instance();
  // The number of the next level to play: index 9 as the highest won gives 11. Without a save
  // service it is 1.
  const int level = (service ? service->playerData.highestLevelCompletedIndex : -1) + 2;
  std::vector<const Tip*> candidates;
  for (const Tip& tip : m_tips)
    if (!tip.key.empty() && tip.requiredLevel <= level) candidates.push_back(&tip);
  Randomize(candidates);
  // Points into m_tips, so it is valid only as long as that list is unchanged.
  return candidates.empty() ? nullptr : candidates.front();
}

void LoadingScreenTips::ShowRandomTip() {
  if (!m_tipsText) return;
  const Tip* tip = GetRandomTip();
  m_tipsText->SetText(tip ? Localization::GetText(tip->key) : "");
  if (engine::GameObject* frame = m_tipsText->Object().Parent()) frame->SetActive(tip != nullptr);
}

}  // namespace game
