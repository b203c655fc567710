/*
 * Checks the two ways to get unlimited hearts: the rest of the first Sunday's afternoon, and a
 * single hour for a beginner in a test group. Both are asked for through the manager's current
 * event, which depends on the downloaded table, the group constants, the player's level and the
 * clock. The tests move the clock and restart the game to show that neither can be had twice.
 */
#include <gmock/gmock.h>

#include "content/constants/GameConstants.h"
#include "events/hearts/UnlimitedHeartsEventManager.h"
#include "support/VillageFlowTest.h"

namespace game {
namespace {

using engine::TimeSpan;
using Manager = UnlimitedHeartsEventManager;

class UnlimitedHeartsTest : public VillageFlowTest {
 protected:
  // Before the table is up to date, a missing event would prove nothing about groups or levels.
  void AwaitTable() {
    Play().WaitUntil("the table", [] { return Manager::Instance()->database.IsUpToDate(); });
  }
};

TEST_F(UnlimitedHeartsTest, TheFirstSundayGivesWhatIsLeftOfItsAfternoonOnceAndCountsItDown) {
  Device().SetZone("Europe/Berlin");
  // A Sunday, 16:50 in Berlin. The timer of 1:09 and some seconds further down puts the end at
  // 18:00 local time.
  SetDate("2027-03-07T15:50:00Z");
  StartInVillage();
  AwaitTable();
  EXPECT_FALSE(Manager::GetCurrentEvent()) << "It is another cohort's";
  GameConstants::strings["UNLIMITED_HEARTS_EVENT_GROUP"] = "CONTROL";
  Manager::Join();  // As a level does, in which the game ends.
  Kill();
  StartToPlay();
  // Set again because the constants of the killed session don't carry over to the new one.
  GameConstants::strings["UNLIMITED_HEARTS_EVENT_GROUP"] = "CONTROL";
  AwaitTable();
  EnterWithoutSales();
  const auto isShown = [&] {
    return Play().IsShown("UnlimitedHeartsEventPopup(Clone)") && !ArePopupsAtRest();
  };
  Play().WaitUntil("the popup", isShown, 30);
  Play().Wait(1);
  Picture("unlimited-lives");
  EXPECT_THAT(Play().TextOf("Body/Timer"), testing::StartsWith("1:09:"));
  Play().Tap("Ok");
  PlayThrough();

  // A second pass through the village's opening steps must not show the popup again, though the
  // event still runs.
  Graph().Restart();
  EXPECT_THAT(PlayThrough(), testing::Not(testing::Contains("UnlimitedHeartsEventPopup")));
  // The popup can still be opened by hand, and the timer goes on from the same end instead of
  // starting afresh.
  Play().Tap("HeartCounter/PlusButton");
  Play().Wait(1);
  EXPECT_THAT(Play().TextOf("Body/Timer"), testing::StartsWith("1:09:"));
  // Goes past 18:00 with the popup open, so it has to close without a tap.
  Pass(TimeSpan::FromMinutes(70));
  Play().WaitUntil("it closes itself", ArePopupsAtRest);
  EXPECT_FALSE(Manager::GetCurrentEvent());
  Device().clockAhead = -TimeSpan::FromMinutes(70);
  EXPECT_FALSE(Manager::GetCurrentEvent()) << "A clock that is set back brings it back";
}

TEST_F(UnlimitedHeartsTest, ABeginnerOfTheTestGroupGetsOneHourOnceWhateverTheClockSays) {
  // Thirty hours either way puts the clock on another date. Each pass has its own device, since
  // the hour is given once.
  for (const int hoursAhead : {0, -30, 30}) {
    SCOPED_TRACE(hoursAhead);
    UseDevice(std::to_string(hoursAhead)).clockAhead = TimeSpan::FromHours(hoursAhead);
    Device().SetZone("America/Los_Angeles");
    StartToPlay();
    AwaitTable();
    Record().highestLevelCompletedIndex = -1;
    EXPECT_FALSE(Manager::GetCurrentEvent());
    GameConstants::strings["AB_INFINITE_LIVES"] = "A";
    // The neighbours of -1, the one index that counts. Asking with them must not use up the hour
    // either.
    for (int index : {-2, 0}) {
      Record().highestLevelCompletedIndex = index;
      EXPECT_FALSE(Manager::GetCurrentEvent()) << index;
    }

    Record().highestLevelCompletedIndex = -1;
    // Asking is what grants the hour, so the result is kept: the same question at the end of the
    // pass gets nothing.
    const auto hour = Manager::GetCurrentEvent();
    ASSERT_TRUE(hour);
    EXPECT_TRUE(hour->IsRunningAt(Now()));
    EXPECT_TRUE(hour->IsRunningAt(Now() + TimeSpan::FromMinutes(59)));
    // The end is exclusive: at exactly one hour the event is over.
    EXPECT_FALSE(hour->IsRunningAt(Now() + TimeSpan::FromHours(1)));
    EXPECT_FALSE(Manager::GetCurrentEvent());
  }
}

}  // namespace
}  // namespace game
