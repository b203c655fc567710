/*
 * Runs the one-time lessons of the village's graph: on entering, a state asks IsDue and then
 * either finishes at once or hands over its Teach routine. The other methods are what such
 * routines are built from: they read and extend the player's record, play dialogues, wait for taps
 * and open panes.
 */
#include "story/village-tutorials/VillageTutorialAction.h"

#include <algorithm>

#include "engine/canvas/Button.h"
#include "engine/graphs/StateGraph.h"
#include "engine/objects/Time.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/publisher/VEZManager.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/CollectionHudHider.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/parts/CollectionHudPlay.h"

namespace game {

using engine::Routine;

void VillageTutorialAction::Enter() {
  IsDue() ? FinishAfter(Teach()) : Finish();
}

int VillageTutorialAction::LevelsWon() {
  // The record keeps an index that counts from 0, so an index of 9 means 10 levels won.
  return Record().highestLevelCompletedIndex + 1;
}

bool VillageTutorialAction::IsMarked(const std::string& mark) {
  return std::ranges::count(Record().completedFtues, mark) > 0;
}

void VillageTutorialAction::Mark(const std::string& mark) {
  Record().completedFtues.push_back(mark);
}

void VillageTutorialAction::SaveLocally() {
  saveService().Save(false);
}

void VillageTutorialAction::ClearNoFtue() {
  if (Graph().Variable(kNoFtue)) Graph().SetVariable(kNoFtue, false);
}

void VillageTutorialAction::PlayNextLevel() {
  // The player may have been quicker, or have turned to something else.
  if (!hud().play->IsGameLaunching() && IsPlayerFree()) hud().HandleGameplayRequested();
}

int VillageTutorialAction::RemoteLevel(const std::string& resourceId, const std::string& attribute,
                                       int otherwise) {
  const auto resource = VEZManager::Instance().SDK.ResourceManager.FindResource(resourceId);
  // The fallback covers a resource that isn't found, and goes along with the question for the
  // attribute.
  return resource ? resource->GetAttribute<int>(attribute, otherwise) : otherwise;
}

Routine VillageTutorialAction::Say(Dialogue dialogue) {
  return PlayDialogue(References().m_cinematicDatabase, std::move(dialogue));
}

Routine VillageTutorialAction::AwaitTap(engine::Ref<engine::GameObject> highlight,
                                        engine::Ref<engine::Button> button) {
  // Listening begins before the highlight shows, so that a quick tap isn't missed.
  const Latch tapped(button->Clicked);
  const HubKeptInView kept;
  highlight->SetActive(true);
  co_await engine::Until([&] { return bool(tapped); });
  highlight->SetActive(false);
}

Routine VillageTutorialAction::LeadTo(CollectionPanesController::Tabs tab) {
  co_await panesController().AwaitRest();
  panesController().ShowTab(tab);
}

bool VillageTutorialAction::IsShopOpen() const {
  const CollectionPanesController& panes = panesController();
  // The last opened tab alone wouldn't tell whether a pane is still open.
  return panes.IsPaneOpen() && panes.LastOpenedTab() == CollectionPanesController::Tabs::DECORATION;
}

Routine VillageTutorialAction::AwaitShop(const Latch& loaded) {
  constexpr double kLongestLoad = 5;
  const double latest = engine::Time::Now() + kLongestLoad;
  // Whichever comes first ends the wait, so its end is no proof that the cards are there. Begun at
  // 12.0, it gives up at 17.0.
  co_await engine::Until([&] { return loaded || !IsShopOpen() || engine::Time::Now() >= latest; });
}

}  // namespace game
