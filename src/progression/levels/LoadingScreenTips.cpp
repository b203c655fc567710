#include "progression/levels/LoadingScreenTips.h"

#include <algorithm>

#include "engine/canvas/Text.h"
#include "engine/files/Preferences.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/texts/Localization.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/menus/LoadingPopup.h"

namespace game {

ENGINE_COMPONENT(LoadingScreenTips);

namespace {

// The keys of this round, also of earlier runs: "Tip_Aim;Tip_Drop;".
constexpr const char* kGiven = "LoadingTipsGiven";

}  // namespace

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
  ShowRandomTip();
  if (auto* popup = Object().GetInParents<LoadingPopup>())
    popup->IntroStartEvent.Add(this, &LoadingScreenTips::OnWaitBegins);
}

const LoadingScreenTips::Tip* LoadingScreenTips::GetRandomTip() const {
  const VuvavedSaveService* service = VuvavedSaveService::Instance();
  const int level = (service ? service->playerData.highestLevelCompletedIndex : -1) + 2;
  std::vector<const Tip*> candidates;
  for (const Tip& tip : m_tips)
    if (!tip.key.empty() && tip.requiredLevel <= level) candidates.push_back(&tip);
  if (candidates.empty()) return nullptr;

  std::string given = engine::Preferences::GetText(kGiven);
  const auto isGiven = [&given](const Tip* tip) { return given.find(tip->key + ';') != std::string::npos; };
  // A new round doesn't begin with the last one of the old.
  if (std::ranges::all_of(candidates, isGiven)) given.erase(0, given.rfind(';', given.size() - 2) + 1);
  if (candidates.size() > 1) std::erase_if(candidates, isGiven);
  const Tip* tip = RandomElement(candidates);
  engine::Preferences::SetText(kGiven, given + tip->key + ';');
  engine::Preferences::SaveSoon();
  return tip;
}

void LoadingScreenTips::ShowRandomTip() {
  if (!m_tipsText) return;
  const Tip* tip = GetRandomTip();
  m_tipsText->SetText(tip ? Localization::GetText(tip->key) : "");
  if (engine::GameObject* frame = m_tipsText->Object().Parent()) frame->SetActive(tip != nullptr);
}

}  // namespace game
