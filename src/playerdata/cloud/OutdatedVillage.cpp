/*
 * Waits until the player is idle in the open village, then either loads the "Collection" level
 * again or plays the seasonal goal's synced display. Both routines hold a reference to the village
 * and test it each time they wake, so the wait also ends once that reference is empty, and nothing
 * is then done.
 */
#include "playerdata/cloud/OutdatedVillage.h"

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/graphs/StateGraph.h"
#include "engine/machine/Input.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "events/seasonal/SeasonalEventHUD.h"
#include "online/store/PlatformStore.h"
#include "services/messages/IAM.h"
#include "village/hud/CollectionHudManager.h"

namespace game {
namespace {

// Every condition has to hold in the same check; a single touch or a locked input keeps the
// routine waiting. Without a graph named "FSM" the player never counts as at rest.
bool IsPlayerAtRest(const CollectionHudManager& village) {
  const engine::StateGraph* graph = engine::StateGraph::FindByName("FSM");
  const bool isWelcomed = graph && graph->CurrentState() == "Rest";
  return isWelcomed && village.IsPlayerFree() && engine::Input::Touches().empty() &&
         shooter::InputLocker::AllInputAllowed() && IAM::InAppMessageStatus() == IAMState::IDLE &&
         !online::PlatformStore::Instance().IsAsking() && !ChooseOneEventManager::IsRunActive();
}

}  // namespace

engine::Routine ReplaceOutdatedVillage() {
  const engine::Ref<CollectionHudManager> village = CollectionHudManager::Instance();
  co_await engine::Until([&] { return !village || IsPlayerAtRest(*village); });
  if (village) shooter::LoadingScreen::LoadLevel("Collection");
}

engine::Routine ShowSyncedGoal() {
  const engine::Ref<CollectionHudManager> village = CollectionHudManager::Instance();
  co_await engine::Until([&] { return !village || IsPlayerAtRest(*village); });
  // Looked up only after the wait, which can last many frames.
  SeasonalEventHUD* goal = SeasonalEventHUD::Instance();
  if (village && goal) goal->StartRoutine(goal->ShowSynced());
}

}  // namespace game
