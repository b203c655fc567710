#include "playerdata/cloud/OutdatedVillage.h"

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/graphs/StateGraph.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "online/store/PlatformStore.h"
#include "services/messages/IAM.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/CollectionPanesController.h"

namespace game {
namespace {

bool IsPlayerAtRest(const CollectionPanesController& panes) {
  const engine::StateGraph* graph = engine::StateGraph::FindByName("FSM");
  const bool isWelcomed = graph && graph->CurrentState() == "Rest";
  const bool isPaneShown = panes.IsPaneOpen() || panes.IsPaneTransitioning() || panes.IsNpcBeingPlaced() ||
                           panes.isPlacingDecoration;
  return isWelcomed && !isPaneShown && ArePopupsAtRest() && shooter::InputLocker::AllInputAllowed() &&
         !shooter::LoadingScreen::IsLoading() && IAM::InAppMessageStatus() == IAMState::IDLE &&
         !online::PlatformStore::Instance().IsAsking() && !ChooseOneEventManager::IsRunActive();
}

}  // namespace

engine::Routine ReplaceOutdatedVillage() {
  const engine::Ref<CollectionPanesController> village = CollectionPanesController::Instance();
  co_await engine::Until([&] { return !village || IsPlayerAtRest(*village); });
  if (village) shooter::LoadingScreen::LoadLevel("Collection");
}

}  // namespace game
