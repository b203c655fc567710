#include "events/challenges/ChallengeManager.h"
#include "progression/levels/MaxPlayableLevel.h"
#include "support/VillageFlowTest.h"

namespace game {
namespace {

// Each device has an account of its own on the boards.
class ChallengeDevicesTest : public VillageFlowTest {
 protected:
  ChallengeDevicesTest() { challengesRun = true; }

  void Take(const std::string& device) {
    UseDevice(device + " of " + player).settings["GAMES_PLATFORM_PLAYER"] = player;
    StartToPlay();
  }
  // As a won level does.
  void Score(int points) {
    auto state = ChallengeManager::GetCurrentChallengeState().value();
    state.progress += points;
    ChallengeManager::SaveChallengeProgress(state);
    Play().Wait(1);
    const auto isIdle = [] { return !VuvavedSaveService::Instance()->isSyncingPlayerData; };
    Play().WaitUntil("no sync", isIdle, 60);
    VuvavedSaveService::Instance()->SyncPlayerData();
    Play().WaitUntil("the sync ends", isIdle, 60);
  }
  std::string RankAtTheEnd() {
    EnterWithoutSales();
    const IPopupService& popups = *NewPopupService::Instance();
    const auto isOpen = [&] { return Play().IsShown("ChallengeEndPopup(Clone)"); };
    for (int step = 0; step < 60 && !isOpen(); ++step) {
      if (dynamic_cast<ClosePopup*>(popups.ActivePopup()))
        Play().Back();
      else if (popups.ActivePopup())
        Play().TapAt({270, 480});
      Play().Wait(0.4);
    }
    if (!isOpen()) return "none";
    Play().Wait(1.5);
    if (std::getenv("VALLEY_PICTURES")) Picture("end " + player);
    return Play().TextOf("Result/Rank");
  }

  std::string player;
};

TEST_F(ChallengeDevicesTest, ThePrizeIsForTheBestOfThemWhicheverIsOpenedFirst) {
  for (const int onTablet : {0, 3}) {
    player = onTablet == 0 ? "pia" : "wenla";
    SCOPED_TRACE(player);
    SetDate(onTablet == 0 ? "2027-03-01T12:00:00Z" : "2027-03-10T12:00:00Z");
    Take("phone");
    MakeVeteran(MaxPlayableLevel::MaxLevelNumber());
    Visit();
    Score(5);
    if (onTablet > 0) {
      Take("tablet");
      Visit();
      Score(onTablet);
    }
    Quit();
    SetDate(onTablet == 0 ? "2027-03-03T12:00:00Z" : "2027-03-17T12:00:00Z");
    Take("tablet");
    EXPECT_EQ(RankAtTheEnd(), "1");
    EXPECT_THAT(PlayThrough(), testing::Contains("RewardSequencePopup"));
    Take("phone");
    EXPECT_THAT(Visit(), testing::Not(testing::Contains("RewardSequencePopup")));
  }
}

}  // namespace
}  // namespace game
