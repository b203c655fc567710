#include "account/backend/PfConstants.h"
#include "account/login/FirebaseManager.h"
#include "account/players/PfUserDataClass.h"
#include "engine/files/Preferences.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "support/GameTest.h"
#include "support/TestFolder.h"

namespace game {
namespace {

using engine::TimeSpan;
using online::Fault;

// The points of a player whose account, device, server or save changes during the week.
class WeeklyPointsTest : public GameTest {
 protected:
  WeeklyPointsTest() { AllowErrors(""); }

  // As a won level does.
  void Win(int points) {
    PfUserDataClass::AddWeeklyPoints(points);
    VuvavedSaveService::Instance()->Save(true);
    Play().Wait(1);
  }
  void PlayElsewhere(const std::string& player, int levelsWon = 0) {
    UseDevice(player + "'s phone").settings["GAMES_PLATFORM_PLAYER"] = player;
    StartToPlay();
    if (levelsWon > 0) MakeVeteran(levelsWon);
    Win(20);
    user_ = FirebaseManager::Instance()->UserId;
    Quit();
  }
  void AwaitAccount() {
    Play().WaitUntil(
        "the account", [&] { return FirebaseManager::Instance()->UserId == user_; }, 60);
    Play().Wait(3);
  }
  static int Points() { return PfUserDataClass::GetStatistic(PfConstants::WeeklyLeaderboardLowKey); }

  std::string user_;  // By whom the identity service knows the player.
};

TEST_F(WeeklyPointsTest, ThoseOfANewDeviceCountOnceForTheAccountFoundLaterWheneverTheGameIsKilled) {
  const struct {
    const char* name;
    // Who has no account until the next start; else it is only not known yet to whom it leads.
    bool isGuest;
    // After the points were sent, and before the account is found.
    bool isWeekOver;
    int all;
  } cases[] = {{"stand-in", false, false, 30},
               {"guest", true, false, 30},
               {"last week's stand-in", false, true, 3},
               {"last week's guest", true, true, 3}};
  for (const auto& [name, isGuest, isWeekOver, all] : cases) {
    bool wasKilled = true;
    for (int save = isWeekOver ? 0 : 1; wasKilled; ++save) {  // Not at all for 0.
      const std::string player = name + std::to_string(save);
      SCOPED_TRACE(player);
      PlayElsewhere(player);
      UseDevice(player + "'s new phone");
      if (!isGuest) Device().settings["GAMES_PLATFORM_PLAYER"] = player;
      Device().isOnline = false;
      StartToPlay();
      Win(5);
      if (isGuest || isWeekOver) {
        Spoil(Fault::Refuse, {.call = "SignInWithCredential"});
        Device().isOnline = true;
        Play().WaitUntil(
            "a session", [] { return !PfUserDataClass::PlayerId().empty(); }, 60);
      }
      Win(2);
      if (isWeekOver) Play().Wait(30);  // Until they are sent.
      if (isWeekOver) Pass(TimeSpan::FromDays(7));
      if (isGuest) Quit();
      Mend();
      Device().isOnline = true;
      Device().settings["GAMES_PLATFORM_PLAYER"] = player;
      wasKilled = KillAtSave(save, [&] {
        if (isGuest) StartToPlay();
        AwaitAccount();
      });
      if (wasKilled) StartToPlay();
      AwaitAccount();
      Win(3);
      EXPECT_EQ(Points(), all);
      Kill();
      StartToPlay();
      AwaitAccount();
      EXPECT_EQ(Points(), all);
      Quit();
    }
  }
}

TEST_F(WeeklyPointsTest, TheyAreRankedAmongPlayersOfTheAccountsLevel) {
  PlayElsewhere("pia", 600);
  Pass(TimeSpan::FromDays(7));
  UseDevice("new phone").settings["GAMES_PLATFORM_PLAYER"] = "pia";
  Spoil(Fault::Refuse, {.call = "SignInWithCredential"});
  StartToPlay();
  Win(7);
  Play().Wait(5);
  Mend();
  AwaitAccount();
  EXPECT_EQ(Points(), 0);
  EXPECT_EQ(PfUserDataClass::GetStatistic(PfConstants::WeeklyLeaderboardMidKey), 7);
  EXPECT_EQ(PfUserDataClass::GetStatistic(PfConstants::PlayerLevelKey), 600);
}

}  // namespace
}  // namespace game
