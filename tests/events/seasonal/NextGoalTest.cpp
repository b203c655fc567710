/*
 * Follows one player's devices through goals that come one after another, when the tablet still
 * holds the first goal while the phone is already at the next. Progress is written straight into
 * the saved state, and in some cases the cloud refuses the tablet's writes for one step. Devices
 * are then taken in turn to see that a reached goal is paid once and the next keeps its progress.
 * The order of Sync, Quit and Mend decides what another device can know.
 */
#include "events/seasonal/SeasonalEventManager.h"
#include "foundation/constants/GameConstants.h"
#include "support/VillageFlowTest.h"

namespace game {
namespace {

using Manager = SeasonalEventManager;
using testing::Contains;
using testing::Not;

// One goal follows the other, and the player's devices aren't at the same.
class NextGoalTest : public VillageFlowTest {
 protected:
  static SeasonalEventData Goal(const std::string& id, const std::string& from, const std::string& to) {
    SeasonalEventData event = {.ID = id,
                               .headerLocID = "Season_Roses",
                               .objectiveIcon = "GoalRed",
                               .blurbID = "Season_PopRed",
                               .startDateTime = from,
                               .endDateTime = to,
                               .amount = 100,
                               .basePayToWinCost = 1000};
    event.ParseDates();
    return event;
  }
  // Devices of one player share the platform account, so their records belong together in the
  // cloud. The goals meet at noon on 2 and 4 March: the end of one is the start of the next.
  void Take(const std::string& device) {
    UseDevice(device + " of " + player).settings["GAMES_PLATFORM_PLAYER"] = player;
    StartToPlay();
    GameConstants::strings["SEASONAL_DATA_GROUP"] = "A";
    Manager::Instance()->m_seasonalEventDatabase.UpdateData(
        {{{"A",
           {Goal("first", "03/01/2027 00:00:00", "03/02/2027 12:00:00"),
            Goal("next", "03/02/2027 12:00:00", "03/04/2027 12:00:00"),
            Goal("third", "03/04/2027 12:00:00", "03/08/2027 12:00:00")}}}});
  }
  void Sync() {
    // A sync that is already running must end first, or its end could be taken for that of the new
    // one.
    const auto isIdle = [] { return !VuvavedSaveService::Instance()->isSyncingPlayerData; };
    Play().WaitUntil("no sync", isIdle, 60);
    VuvavedSaveService::Instance()->SyncPlayerData();
    Play().WaitUntil("the sync ends", isIdle, 60);
  }
  // As won levels do.
  static void WinFor(const std::string& goal, int progress) {
    ASSERT_EQ(Record().activeSeasonalEventId, goal);
    auto state = Manager::GetCurrentSeasonalEventState().value();
    state.progress += progress;
    Manager::SetNewSeasonalEventData(state, false);
  }
  // Both devices have begun the first goal. The tablet is closed before its village could pay for its part.
  void WinOnTablet(int progress, bool isSynced) {
    AllowErrors("");
    Take("phone");
    MakeVeteran(30);
    Record().AddCoins(3000, "begin");
    Visit();
    Sync();
    Take("tablet");
    Visit();
    // Refusing the writes keeps this progress on the tablet: the cloud and the phone don't learn
    // of it before the tablet's next sync.
    if (!isSynced) Spoil(online::Fault::Refuse, {.call = "UpdateTableData"});
    WinFor("first", progress);
    Sync();
    Quit();
    Mend();
  }
  void PlayNextOnPhone(int progress) {
    SetDate("2027-03-02T13:00:00Z");
    Take("phone");
    Visit();
    WinFor("next", progress);
    Sync();
  }
  // The game ends before the reward.
  void BuyTheRest() {
    for (const char* button : {"SeasonalButton/Face", "Finish", "Pay"}) {
      Play().Tap(button);
      Play().Wait(1.5);
    }
    Sync();
    Kill();
  }

  std::string player = "pia";
};

TEST_F(NextGoalTest, GoesOnOnTheTabletThatHasYetToHearThatTheFirstWasPaid) {
  WinOnTablet(100, true);
  SetDate("2027-03-01T18:00:00Z");
  Take("phone");
  EXPECT_THAT(Visit(), Contains("SeasonalEventCompletedPopup"));
  Sync();
  PlayNextOnPhone(60);
  // The tablet's own record still has the first goal unpaid, and the new phone has no record at
  // all. Both have to arrive at 60 of the next goal without paying for the first.
  for (const char* device : {"tablet", "a new phone"}) {
    Take(device);
    EXPECT_THAT(Visit(), Not(Contains("SeasonalEventCompletedPopup")));
    Sync();
    EXPECT_EQ(Record().activeSeasonalEventId, "next") << device;
    EXPECT_EQ(Record().activeSeasonalEventProgress, 60) << device;
  }
}

// The tablet puts the first goal in its place in the cloud. Then the phone is lost.
TEST_F(NextGoalTest, WaitsWithItsProgressAndItsPurchaseUntilTheFirstIsPaid) {
  for (const bool isBought : {false, true}) {
    player = isBought ? "pia" : "wenla";
    SCOPED_TRACE(player);
    SetDate("2027-03-01T12:00:00Z");
    WinOnTablet(100, false);
    PlayNextOnPhone(60);
    if (isBought) BuyTheRest();
    Take("tablet");
    EXPECT_EQ(Record().activeSeasonalEventId, "first");
    Sync();
    Take("a new phone");
    const Names shown = Visit();
    // If the rest was bought, the second goal is reached too, so the new phone pays both and has
    // no goal left. Otherwise it pays the first alone and goes on with 60.
    EXPECT_EQ(std::ranges::count(shown, "SeasonalEventCompletedPopup"), isBought ? 2 : 1);
    EXPECT_EQ(Record().activeSeasonalEventId, isBought ? "" : "next");
    EXPECT_EQ(Record().activeSeasonalEventProgress, isBought ? 0 : 60);
  }
}

// Which the devices know only after its end.
TEST_F(NextGoalTest, MakesWayForTheFirstThatTheyHaveReachedTogether) {
  // 70 on the tablet and 45 on the phone are each below 100, but together make 115. The tablet
  // comes first and pays; the phone, next in turn, must not.
  WinOnTablet(70, false);
  Take("phone");
  WinFor("first", 45);
  PlayNextOnPhone(60);
  for (const char* device : {"tablet", "phone"}) {
    Take(device);
    EXPECT_EQ(testing::Value(Visit(), Contains("SeasonalEventCompletedPopup")),
              device == std::string("tablet"));
    Sync();
    EXPECT_EQ(Record().activeSeasonalEventId, "next");
    EXPECT_EQ(Record().activeSeasonalEventProgress, 60);
  }
}

TEST_F(NextGoalTest, IsntAnnouncedOnceItIsOver) {
  AllowErrors("");
  Take("phone");
  MakeVeteran(30);
  Visit();
  // Each date lies an hour after the end of a goal: the first ends on 2 March at 12:00, the next
  // on 4 March at 12:00.
  for (const char* date : {"2027-03-02T13:00:00Z", "2027-03-04T13:00:00Z"}) {
    SetDate(date);
    Take("phone");
    EXPECT_THAT(Visit(), Not(Contains("SeasonalEventFTUEPopup"))) << date;
  }
  EXPECT_EQ(Record().activeSeasonalEventId, "third");
}

}  // namespace
}  // namespace game
