#include "engine/machine/Files.h"
#include "engine/machine/Preferences.h"
#include "online/server/Server.h"
#include "playerdata/backend/PfConstants.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/identity/FirebaseManager.h"
#include "social/players/PfUserDataClass.h"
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
  EXPECT_EQ(PfUserDataClass::GetStatistic(PfConstants::PlayerLevelKey), 599);
}

TEST_F(WeeklyPointsTest, EachCountsOnceOnTheWayBetweenServersWhateverWasAnswered) {
  // Late: only the next visit tells which server it is.
  enum class Answer { Heard, Lost, Refused, Late, Offline };
  using enum Answer;
  const engine::TestFolder folder;
  online::Server& home = Servers();
  online::Server friends{{.folder = folder.Path("")}};
  friends.SetClock([this] { return Now(); });
  struct Visit {
    online::Server& server;
    int won;
    Answer answer = Heard;
    int all = 0;  // That are ranked there, once an answer is heard.
    bool isInNextWeek = false;
  };
  const std::vector<Visit> journeys[] = {
      {{home, 7, Heard, 7}, {home, 5, Offline}, {friends, 1, Heard, 6}, {home, 2, Heard, 9}},
      {{home, 5, Lost}, {friends, 0, Heard, 5}, {home, 3, Heard, 8}, {friends, 0, Heard, 5}},
      {{home, 7, Heard, 7}, {home, 5, Lost}, {friends, 0, Heard, 5}, {home, 3, Heard, 15}},
      {{home, 5, Lost}, {friends, 0, Refused}, {home, 0, Heard, 5}},
      {{home, 7, Heard, 7}, {home, 5, Lost}, {friends, 2, Refused}, {home, 3, Heard, 17}},
      {{home, 5, Lost}, {friends, 2, Lost}, {home, 1, Heard, 8}, {friends, 4, Heard, 11}},
      {{home, 7, Heard, 7},
       {home, 5, Lost},
       {friends, 0, Refused},
       {home, 3, Late, 0, true},
       {home, 0, Heard, 3}},
  };
  for (int journey = 0; const std::vector<Visit>& visits : journeys) {
    UseDevice(std::to_string(++journey));
    for (const auto& [server, won, answer, all, isInNextWeek] : visits) {
      SCOPED_TRACE(testing::Message() << "journey " << journey << ", " << won << " won");
      if (isInNextWeek) Pass(TimeSpan::FromDays(7));
      Device().settings["SERVER_HOST"] = server.Address();
      Device().isOnline = answer != Offline;
      server.GetFaults().Clear();
      if (answer == Late) server.GetFaults().Add(Fault::Refuse, {.call = "GetLeaderboard"});
      if (answer == Lost || answer == Refused)
        server.GetFaults().Add(answer == Lost ? Fault::Cut : Fault::Refuse,
                               {.call = "UpdateStatisticListByPlayerID"});
      StartToPlay();
      Win(won);
      if (answer == Heard) EXPECT_EQ(Points(), all);
      Quit();
    }
  }
}

TEST_F(WeeklyPointsTest, ThoseBroughtToAnotherServerCountOnceThoughTheGameIsKilledThen) {
  const engine::TestFolder folder;
  online::Server friends{{.folder = folder.Path("")}};
  friends.SetClock([this] { return Now(); });
  Device().isOnline = false;
  StartToPlay();
  Win(5);
  Quit();
  Device().isOnline = true;
  Device().settings["SERVER_HOST"] = friends.Address();
  Start();
  Play().WaitUntil("they are counted", [] {
    return PfUserDataClass::Statistics->contains(PfConstants::WeeklyLeaderboardLowKey) &&
           !PfUserDataClass::HasUnsentStatistics();
  });
  Kill();
  StartToPlay();
  Play().Wait(1);
  EXPECT_EQ(Points(), 5);
}

// Also with one from before the player's account was found.
TEST_F(WeeklyPointsTest, WhatIsWonWithAnOlderSaveCountsToo) {
  PlayElsewhere("pia");
  for (const bool isKnown : {false, true}) {
    UseDevice(isKnown ? "new phone" : "phone");
    if (isKnown) Device().settings["GAMES_PLATFORM_PLAYER"] = "pia";
    Device().isOnline = !isKnown;
    StartToPlay();
    Win(7);
    Quit();
    Device().isOnline = true;
    const std::string save = Device().Path("persistent/preferences.json");
    const std::string backup = engine::Files::ReadText(save).value();
    StartToPlay();
    Win(5);
    Quit();
    ASSERT_TRUE(engine::Files::Write(save, backup));
    StartToPlay();
    Win(4);
    EXPECT_EQ(Points(), isKnown ? 36 : 16);
  }
}

TEST_F(WeeklyPointsTest, WhatAnOlderVersionHasNotSentIsTakenUpOnce) {
  StartToPlay();
  Win(7);
  const std::string player = PfUserDataClass::PlayerId();
  const auto keep = [](const std::string& id, const char* points) {
    engine::Preferences::SetText("UnsentWeeklyPoints_" + id, points);
  };
  keep(player, R"({"statistic": "WeeklyLeaderboard_0_to_500", "receipt": "R", "points": 5})");
  keep("", R"({"points": 1})");
  for (int i = 0; i < 2; ++i) {
    Restart();
    ReachPlay();
    Play().Wait(1);
    EXPECT_EQ(Points(), 13);
  }
}

}  // namespace
}  // namespace game
