// A GameTest's way through the title and the village.

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/graphs/StateGraph.h"
#include "engine/objects/World.h"
#include "foundation/constants/GameConstants.h"
#include "online/platform/PlatformSheet.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/consent/AgeGatePopup.h"
#include "services/messages/IAM.h"
#include "support/GameTest.h"
#include "ui/popups/NewPopupService.h"
#include "village/locations/CollectionLocationDatabase.h"

namespace game {
namespace {

// The title's budgets together, and a little for the player's answers.
constexpr double kLongestStart = 65;
// The dim layer of the last popup takes touches for so long.
constexpr double kDimFades = 0.4;

bool IsCalm() {
  return !NewPopupService::Instance()->IsTransitioning();
}

}  // namespace

void GameTest::StartToPlay() {
  Start();
  ReachPlay();
}

void GameTest::ReachPlay() {
  const auto answerUntilPlay = [this] {
    if (!IsCalm()) return false;
    if (auto* ageGate = dynamic_cast<AgeGatePopup*>(NewPopupService::Instance()->ActivePopup())) {
      ageGate->AgeReceived(30);
      return false;
    }
    if (auto* form = engine::FindFirst<online::PlatformSheet>()) {
      form->Close("Agree");
      return false;
    }
    return Play().IsShown("PlayButton");
  };
  Play().WaitUntil("the title offers Play", answerUntilPlay, kLongestStart);
  Play().Wait(kDimFades);
}

void GameTest::EnterGame() {
  const std::string from = engine::World::Instance().ActiveSceneName();
  Play().Tap("PlayButton");
  const auto fetchUntilOpen = [&] {
    if (IsCalm() && Play().IsShown("ConnectToInternetPopup(Clone)")) Play().Tap("Ok");
    return engine::World::Instance().ActiveSceneName() != from && !shooter::LoadingScreen::IsLoading();
  };
  Play().WaitUntil("the next scene is open", fetchUntilOpen, 30);
}

void GameTest::MakeVeteran(int levelsWon) {
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  record.highestLevelCompletedIndex = record.lastLevelCompleted = levelsWon - 1;
  record.levelIndexOfLastCollectedMissionReward = levelsWon - 1;
  if (!record.coinTransactions.Has(record.NewCoinsGuid)) {
    record.AddCoins(GameConstants::GetInt(GameConstantsKeys::NewUserCoins), record.NewCoinsGuid);
    record.AddWumpleBerries(GameConstants::GetInt(GameConstantsKeys::NewUserBerries), record.NewCoinsGuid);
  }
  record.dailyGiftLastTimeAwarded = engine::DateTime::Now();
  record.completedFtues.insert(
      record.completedFtues.end(),
      {"zinnetFTUE", "brunFTUE", "quilFTUE", "tumbFTUE", "rLFTUE", "lMFTUE", "dMFTUE", "remFTUE", "rem2FTUE",
       "rem3FTUE", "warFTUE", "INITIAL_LOCATION_FTUE", "SOCIAL_CONFIGURE_FTUE",
       "vuvaved_initial_ftue_play_button"});
  for (bool* isKnown :
       {&record.hasSeenQuestFtue, &record.shopFTUEPopupShown, &record.coinShopFTUEPopupShown,
        &record.wumpleberryFTUEShown, &record.wumpleberryDecorationsFTUEShown, &record.wumpleRequestFTUEShown,
        &record.placementStorageFTUEShown, &record.rewardedAdsFTUEShown, &record.carouselFTUEShown})
    *isKnown = true;
  record.CorrectUnlockedLocations(CollectionLocationDatabase::Instance());
  record.locationsSeenInventory = record.locationsSeenFirstTimeInventory = record.UnlockedCollectionLocations;
  record.RewardedDecorationLocations = record.UnlockedCollectionLocations;
  for (const std::string& location : record.UnlockedCollectionLocations) record.AddPlayerLocation(location);
}

void GameTest::StartInVillage(int levelsWon, const std::function<void()>& prepare) {
  StartToPlay();
  MakeVeteran(levelsWon);
  if (prepare) prepare();
  EnterGame();
  AwaitVillage();
}

void GameTest::AwaitVillage() {
  const auto closeUntilAtRest = [this] {
    const engine::StateGraph* graph = engine::StateGraph::FindByName("FSM");
    if (!graph || shooter::LoadingScreen::IsLoading() || !IsCalm()) return false;
    if (!NewPopupService::Instance()->ActivePopup())
      return graph->CurrentState() == "Rest" && IAM::InAppMessageStatus() == IAMState::IDLE;
    Play().Back();
    return false;
  };
  Play().WaitUntil("the village is at rest", closeUntilAtRest, 40);
  Play().Wait(kDimFades);
}

void GameTest::EnterLevel() {
  // Play doesn't answer while the village asks for messages.
  Play().WaitUntil("no message is asked for", [] { return IAM::InAppMessageStatus() == IAMState::IDLE; });
  EnterGame();
}

}  // namespace game
