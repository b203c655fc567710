// The week's calendar, for who doesn't leave the game, and for who only looks in.

#include <gmock/gmock.h>

#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "BubbleShooterFramework/queue/BubbleQueue.h"
#include "content/constants/GameConstants.h"
#include "engine/objects/World.h"
#include "events/challenges/AreaChallengeManager.h"
#include "events/seasonal/SeasonalEventManager.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "support/StoryTest.h"

namespace game {
namespace {

using engine::DateTime;
using engine::TimeSpan;

// Whenever something begins or ends, and what runs from then on.
const struct Change {
  // The date is the moment of the change in UTC. The other fields are the ids that the player's
  // record should hold afterwards, empty where nothing of the kind runs. The rows must stay in
  // order of time, as the tests move the clock forward from one to the next.
  const char *date, *map, *goal, *streak, *lives;
} kWeek[] = {
    {"2027-03-01T12:00:00Z", "Map_2027_9", "Week_2027_9", "", ""},
    {"2027-03-02T12:00:00Z", "Map_2027_9", "Week_2027_9", "Streak_2027_9", ""},
    {"2027-03-02T21:15:00Z", "Map_2027_9", "Week_2027_9", "Streak_2027_9", ""},  // The area's challenge.
    {"2027-03-04T12:00:00Z", "Map_2027_10", "Week_2027_9", "Streak_2027_9", ""},
    {"2027-03-05T12:00:00Z", "Map_2027_10", "Weekend_2027_10", "Streak_2027_9", ""},
    {"2027-03-06T12:00:00Z", "Map_2027_10", "Weekend_2027_10", "", ""},
    {"2027-03-07T12:00:00Z", "Map_2027_10", "Weekend_2027_10", "", "UnlimitedHearts_2027_10"},
    {"2027-03-08T12:00:00Z", "Map_2027_10", "Week_2027_10", "", "UnlimitedHearts_2027_10"}};

class WeekTest : public StoryTest {
 protected:
  // Compares four ids with the row. The area's challenge has no column, so it is only checked that
  // one is in progress.
  static void ExpectToTakePart(const Change& change) {
    EXPECT_EQ(Record().activeMinimapEventId, change.map);
    EXPECT_EQ(Record().activeSeasonalEventId, change.goal);
    EXPECT_EQ(Record().currentStreakEventId, change.streak);
    EXPECT_EQ(Record().currentUnlimitedHeartsEvent, change.lives);
    EXPECT_TRUE(AreaChallengeManager::challengeIsInProgress());
  }
  WeekTest() {
    eventsRun = true;
    // The dates of kWeek are given in UTC, so the device's zone must not shift them.
    Device().SetZone("UTC");
  }

  void Arrive(const std::string& date) {
    SetDate(date);
    StartToPlay();
    MakeVeteran(60);
    // Set after every start of the game in this file and before the village is entered, so that
    // the event for unlimited hearts can run for this player.
    GameConstants::strings["UNLIMITED_HEARTS_EVENT_GROUP"] = "CONTROL";
    SimplifyGoals();
    EnterGame();
    PlayThrough(60);
  }
  void LeaveOpenUntil(const std::string& date) {
    // Stops two seconds short of the change, so that it happens during the six seconds of waiting
    // below, with the village open. From 11:00 to a change at 12:00 the clock is moved by 59:58.
    Pass(DateTime::Parse(date, engine::Zone::Utc).value() - Now() - TimeSpan::FromSeconds(2));
    Record().dailyGiftLastTimeAwarded = DateTime::Now();  // It was taken in the morning.
    Play().Wait(6);
    PlayThrough(LevelsWon());
    // Two things may have been due besides.
    for (int visit = 0; visit < 2; ++visit) {
      // Loading the village's scene again makes another visit, in which popups that were held back
      // get their turn.
      shooter::LoadingScreen::LoadLevel("Collection");
      Play().Wait(1);
      PlayThrough(LevelsWon());
    }
  }
  void PlayUntilShown(const std::string& popup) {
    // What is shown are instances of the popup, whose names end in "(Clone)". Callers pass the
    // plain name.
    PlayOnUntil([&] { return Play().IsShown(popup + "(Clone)"); });
  }
  void PlayOnUntil(const std::function<bool()>& isDone) {
    // The callback starts a level only from a village at rest. At other times it does nothing, so
    // that it neither disturbs a popup nor a running level.
    PlayUntil(isDone, [this](const std::string&) {
      if (!IsVillageAtRest()) return;
      Play().Tap("PlayButton");
      Play().Wait(1);
    });
  }

  // Every goal is to win levels.
  static void SimplifyGoals() {
    auto& table = SeasonalEventManager::Instance()->m_seasonalEventDatabase;
    // Works on a copy and hands it back through UpdateData, so the table takes the change like any
    // new calendar.
    SeasonalEventDatabase simple = *table.Get();
    for (SeasonalEventCohort& cohort : simple.cohorts)
      for (SeasonalEventData& goal : cohort.seasonalEvents) {
        // With this type one won level is worth one point, which the test of the open village
        // relies on when it expects points + 1.
        goal.missionType = EventMissionType::WinLevels;
        goal.superType.clear();
      }
    table.UpdateData(simple);
  }
};

TEST_F(WeekTest, ALevelCountsAfterEachBeginAndEndThatTheOpenVillageSees) {
  // One hour before the first change, so that the whole table lies ahead.
  Arrive("2027-03-01T11:00:00Z");
  // A reference, so each later read gives the current state. The game isn't restarted in this
  // test.
  const VuvavedPlayerData& record = Record();
  for (const Change& change : kWeek) {
    SCOPED_TRACE(change.date);
    LeaveOpenUntil(change.date);
    Picture(std::string("after ") + change.date);
    ExpectToTakePart(change);

    // Read after the change has been dealt with, since a new goal or challenge starts with a count
    // of its own.
    const int points = record.activeSeasonalEventProgress, areaPoints = record.areaChallengeProgress;
    PlayUntilShown("MissionTallyPopup");
    Play().Back();
    PlayThrough(LevelsWon());
    EXPECT_EQ(record.activeSeasonalEventProgress, points + 1);
    // The streak is a C string, and its first character is zero when it is empty. Progress is thus
    // expected exactly in the rows with a streak.
    EXPECT_EQ(record.currentStreakProgress > 0, *change.streak != 0);
    EXPECT_GT(record.areaChallengeProgress, areaPoints);
  }
  // The popups met over the whole week are checked at the end, as they may come in any of the
  // visits.
  for (const char* news : {"VuvavedMinimapEventEndedPopup", "SeasonalEventFailedPopup", "StreakEventPopup",
                           "StreakEventEndedPopup", "UnlimitedHeartsEventPopup"})
    EXPECT_TRUE(met.contains(news)) << news;
}

TEST_F(WeekTest, WhoLooksInForTheDaysGiftTakesPartInAllThatRuns) {
  Arrive("2027-03-01T11:00:00Z");
  PlayThrough(61);  // A prize of the area's challenge will be due.
  // Here the game is closed during each change and started after it, so the player learns of the
  // change on entering.
  for (const Change& change : kWeek) {
    SCOPED_TRACE(change.date);
    Quit();
    SetDate(change.date);
    StartToPlay();
    GameConstants::strings["UNLIMITED_HEARTS_EVENT_GROUP"] = "CONTROL";
    EnterGame();
    PlayThrough(61);
    ExpectToTakePart(change);
  }
  // After March 1 the table has six different days, the 2nd and the 4th to the 8th. The second
  // look on March 2 brings no further gift.
  EXPECT_EQ(met["DailyGiftCalendar7Popup"].size(), 6u);
  EXPECT_EQ(met["AreaChallengeEndPopup"].size(), 1u);
}

TEST_F(WeekTest, WhoGoesFromOneLevelToTheNextHearsOfNothingNewAndTakesNoPartInIt) {
  Arrive("2027-03-02T11:00:00Z");
  PlayUntilShown("MissionTallyPopup");
  // Leads from March 2, 11:00 to about 13:00 on March 5. The streak has begun and the weekend's
  // goal has replaced the week's by then.
  Pass(TimeSpan::FromDays(3) + TimeSpan::FromHours(2));
  // Goes straight on to the next level, without a visit to the village, where events are joined.
  // The record therefore still has the old goal and no streak.
  Play().Tap("Next");
  PlayUntilShown("LevelInfoPopup");
  PlayUntilShown("MissionTallyPopup");
  EXPECT_EQ(Record().currentStreakEventId, "");
  EXPECT_EQ(Record().activeSeasonalEventId, "Week_2027_9");
}

TEST_F(WeekTest, NobodyPaysForLivesThatTheSundayGives) {
  // The lives run out in two places: in the village before a level, and in a level that is lost.
  for (const bool isInLevel : {false, true}) {
    SCOPED_TRACE(isInLevel);
    // Each pass has a device of its own, so that the second doesn't start with the save of the
    // first. The zone has to be set for that device too.
    UseDevice(isInLevel ? "tablet" : "phone").SetZone("UTC");
    Arrive("2027-03-07T11:50:00Z");
    const auto level = [] { return engine::FindFirst<VuvavedBubbleShooter>(); };
    // One heart for the pass that has to enter a level and lose it, none for the one that is to be
    // stopped in the village.
    Record().hearts = isInLevel;
    Record().extraHearts = 0;
    // The wait for the next heart begins now, so no heart comes from time that has already gone
    // by.
    Record().heartReplenishStartTime = Now();
    Record().usedFreebeeSecondChance = true;
    // Gives the player coins that Buy could take. Without them an unchanged balance would prove
    // little.
    WumpleInventory::AddCoins(5000, CoinEffector::OTHER);
    const int coins = Record().GetCoins();
    if (isInLevel) {
      PlayOnUntil([&] { return level() && level()->InputEnabled(); });
      // The bubbles are used up before the level is lost, as in a real defeat.
      level()->GetBubbleQueue()->SetBubbleCount(0);
      level()->Lose();
      PlayUntilShown("VuvavedLosePopup");
    }
    Play().Tap(isInLevel ? "Answers/Play" : "PlayButton");
    PlayUntilShown("NoHeartsPopup");
    // The clock passes noon, when the unlimited hearts begin, while the popup with its offer stays
    // open. Buy must then lead into a level without taking coins.
    Pass(TimeSpan::FromMinutes(15));
    Play().Tap("Buy");
    PlayOnUntil([&] { return level() && level()->InputEnabled(); });
    EXPECT_EQ(Record().GetCoins(), coins);
  }
}

TEST_F(WeekTest, TheSundaysLivesComeInTimeForWhoLosesTheLastOne) {
  const auto level = [] { return engine::FindFirst<VuvavedBubbleShooter>(); };
  // The last heart is lost either after noon, when the hearts are already unlimited, or before it,
  // with noon passing while the popup is open.
  for (const bool isLostBefore : {false, true}) {
    SCOPED_TRACE(isLostBefore);
    UseDevice(isLostBefore ? "tablet" : "phone").SetZone("UTC");
    Arrive("2027-03-07T11:50:00Z");
    Record().hearts = 1;
    Record().extraHearts = 0;
    Record().heartReplenishStartTime = Now();
    Record().usedFreebeeSecondChance = true;
    PlayOnUntil([&] { return level() && level()->InputEnabled(); });
    if (!isLostBefore) Pass(TimeSpan::FromMinutes(15));
    level()->GetBubbleQueue()->SetBubbleCount(0);
    level()->Lose();
    PlayUntilShown("VuvavedLosePopup");
    Play().Wait(1);
    Picture(isLostBefore ? "lost before noon" : "lost after noon");
    // Lost before noon the count is 0 at this point. Lost after noon it shows 5.
    EXPECT_EQ(Record().hearts, isLostBefore ? 0 : 5);
    if (isLostBefore) Pass(TimeSpan::FromMinutes(15));
    // In both cases Play must lead into a level now, with 5 hearts and no detour over a purchase.
    Play().Tap("Play");
    PlayUntil([&] { return level() && level()->InputEnabled(); });
    EXPECT_EQ(Record().hearts, 5);
  }
}

}  // namespace
}  // namespace game
