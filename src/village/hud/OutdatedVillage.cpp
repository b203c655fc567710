#include "village/hud/OutdatedVillage.h"

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/graphs/StateGraph.h"
#include "engine/objects/Time.h"
#include "events/boards/LeaderboardController.h"
#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ChallengeManager.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "foundation/services/ServerTime.h"
#include "online/store/PlatformStore.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/messages/IAM.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/parts/CollectionHudEvents.h"
#include "village/hud/parts/CollectionHudPlay.h"

namespace game {
namespace {

// Whatever a touch has set off comes to its end by then, or has opened something: an item that flies into the
// storage, coins on the way to their counter, the shop that returns after a harvest.
constexpr double kSecondsLeftAlone = 5;

bool IsPlayerAtRest(const CollectionHudManager& village) {
  return IsVillageWelcomeOver() && village.IsPlayerFree() && engine::Input::Touches().empty() &&
         shooter::InputLocker::AllInputAllowed() && IAM::InAppMessageStatus() == IAMState::IDLE &&
         !online::PlatformStore::Instance().IsAsking() && !ChooseOneEventManager::IsRunActive();
}

engine::Routine AwaitRest(engine::Ref<CollectionHudManager> village) {
  co_await engine::Until([&] { return !village || IsPlayerAtRest(*village); });
}

engine::Routine AwaitLeftAlone(engine::Ref<CollectionHudManager> village) {
  double busyAt = engine::Time::Now();
  co_await engine::Until([&] {
    if (village && !IsPlayerAtRest(*village)) busyAt = engine::Time::Now();
    return !village || engine::Time::Now() >= busyAt + kSecondsLeftAlone;
  });
}

void OpenAnew() {
  shooter::LoadingScreen::LoadLevel("Collection");
}

bool HaveBoardsAnswered() {
  const ChallengeManager* brunkos = ChallengeManager::Instance();
  const AreaChallengeManager* area = AreaChallengeManager::Instance();
  return (!brunkos || brunkos->HasSearched()) && (!area || area->HasSearched());
}

// Before the server has told its time no event runs.
engine::Routine ShowOnceTimeIsTold(engine::Ref<CollectionHudManager> village) {
  co_await engine::Until(ServerTime::isServerTimeFetched);
  co_await AwaitRest(village);
  if (village) village->events->ShowWhatRuns();
  co_await engine::Until([] { return !LeaderboardController::Instance()->CheckLeaderboardService(); });
  if (ChallengeManager* brunkos = ChallengeManager::Instance()) brunkos->InitInstance();
  if (AreaChallengeManager* area = AreaChallengeManager::Instance()) area->InitInstance();
  co_await engine::Until(HaveBoardsAnswered);
  co_await AwaitRest(village);
  if (village) village->events->ShowWhatRuns();
}

bool IsEndOfChallengeDue() {
  return ChallengeManager::ShouldRewardPlayerIfChallengeComplete() ||
         AreaChallengeManager::ShouldRewardPlayerIfChallengeComplete();
}

// An end is told with the final rank, for which the points of an earlier run go with the first sync.
bool CanEndBeTold() {
  return engine::Device::Instance().isOnline() && *VuvavedSaveService::cloudSyncSuccessful &&
         HaveBoardsAnswered();
}

}  // namespace

bool IsVillageWelcomeOver() {
  const engine::StateGraph* graph = engine::StateGraph::FindByName("FSM");
  return graph && graph->CurrentState() == "Rest";
}

engine::Routine OpenVillageAnew() {
  const engine::Ref<CollectionHudManager> village = CollectionHudManager::Instance();
  // Play leads to the right level at once.
  if (village && village->play) village->play->ShowNextLevel();
  co_await AwaitLeftAlone(village);
  if (village) OpenAnew();
}

engine::Routine ShowLateEvents() {
  const engine::Ref<CollectionHudManager> village = CollectionHudManager::Instance();
  if (!ServerTime::isServerTimeFetched())
    co_await ShowOnceTimeIsTold(village);
  else if (CanEndBeTold())
    co_return;  // It is told on arrival.
  do {
    co_await engine::Until(CanEndBeTold);
    co_await AwaitLeftAlone(village);
  } while (!CanEndBeTold());
  // Until their end is told no level counts for the next, and who has beaten all has none to play.
  if (village && IsEndOfChallengeDue()) OpenAnew();
}

}  // namespace game
