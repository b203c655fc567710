/*
 * Plays the streak event through the village as a player would, checking which event is active,
 * what the popups and the village button show, and what is saved. Most tests set the zone, date
 * and level first, then restart the village's graph so that its popups come up, and go on by taps
 * and waits. They share the record, which holds the id of the joined event and two counters, one
 * for progress made and one for progress already seen. The popup's meter moves from the second
 * counter to the first. The last test asks the event table directly, without popups.
 */
#include <gmock/gmock.h>

#include "content/constants/GameConstants.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "foundation/texts/Localization.h"
#include "support/Streaks.h"
#include "support/VillageFlowTest.h"
#include "village/hud/PlayButtonHud.h"
#include "village/hud/parts/CollectionHudStreak.h"

namespace game {
namespace {

using engine::DateTime;
using engine::TimeSpan;
using testing::Contains;
using testing::Not;

class StreakTest : public VillageFlowTest {
 protected:
  static StreakEventsDatabase& Table() { return StreakEventsManager::Instance()->database; }
  // Gives an empty id when no event is active, so tests can compare with "" and need not unwrap an
  // optional.
  static std::string ActiveId() {
    return StreakEventsManager::GetActiveEvent().value_or(StreakEventData()).m_id;
  }
  // No other event runs.
  static void LetStreaksRun() { GameConstants::strings["STREAK_EVENTS_GROUP_NEW"] = "A"; }

  // The clock is set before the village starts, and streaks are switched on only after it, so a
  // test has to restart the graph, by Welcome() or by hand, to get the introduction.
  void ArriveOn(const std::string& date, int levelsWon) {
    Device().SetZone("UTC");
    SetDate(date);
    StartInVillage(levelsWon);
    LetStreaksRun();
  }
  // Runs the village's opening sequence again and returns the names of what it showed, so a test
  // can check that a popup came or stayed away.
  Names Welcome() {
    Graph().Restart();
    return PlayThrough();
  }
  // The meter counts in thirds: progress 1 reads 1/3, progress 2 reads 2/3. Open the popup before
  // calling this.
  float Fill() { return Play().Find("Meter/Fill").Get<engine::ImageView>()->FillAmount(); }
};

TEST_F(StreakTest, ItIsIntroducedOnceFillsFromWhatWasSeenAndExpires) {
  ArriveOn("2027-03-02T13:00:00Z", 33);
  EXPECT_EQ(ActiveId(), "") << "Level 34 is one too early";
  MakeVeteran(34);
  Graph().Restart();
  // Waits for the introduction itself instead of playing through, since the picture needs it still
  // open. PlayThrough() afterwards finishes the sequence.
  Play().WaitUntil(
      "the introduction", [&] { return Play().IsShown("KingQuillo"); }, 30);
  Play().Wait(1);
  Picture("streak-first");
  PlayThrough();
  EXPECT_EQ(SavedRecord()["cSEId"].AsText(), "Streak_2027_9");
  // Between 94 and 95 hours are left here, which is why passing 95 hours further down is sure to
  // end the event.
  EXPECT_THAT(Play().TextOf("StreakButton"), testing::StartsWith("94:"));

  // One step is made but not yet seen. The popup must open at the seen 1/3, then fill to 2/3 and
  // save 2 as seen.
  Record().currentStreakProgress = 2;
  Record().userViewedStreakProgress = 1;
  EXPECT_THAT(Welcome(), Not(Contains("StreakEventPopup")));
  Picture("streak-village");
  Play().Tap("StreakButton");
  // Short enough to catch the meter before it moves; the longer wait below lets the movement
  // finish.
  Play().Wait(0.2);
  EXPECT_FLOAT_EQ(Fill(), 1.f / 3);
  EXPECT_FALSE(Play().IsShown("KingQuillo"));
  Play().Wait(1.5);
  EXPECT_FLOAT_EQ(Fill(), 2.f / 3);
  EXPECT_FALSE(Play().IsShown("Step1/Highlight"));
  EXPECT_TRUE(Play().IsShown("Step2/Highlight"));
  EXPECT_EQ(SavedRecord()["uVSP"].AsInt(), 2);
  Picture("streak-second-step");

  // The event runs out while its popup is open: the timer stops at zero, Go is disabled and the
  // village button changes its text, all without reopening anything.
  Pass(TimeSpan::FromHours(95));
  Play().Wait(0.1);
  EXPECT_EQ(Play().TextOf("Time/Timer"), "00:00:00");
  EXPECT_FALSE(Play().Find("Go").Get<engine::Button>()->IsInteractable());
  EXPECT_EQ(Play().TextOf("StreakButton"), "Expired");
  EXPECT_EQ(ActiveId(), "");

  TakeGift();
  Play().Back();
  Play().Wait(3);
  // The ended popup comes only on the next return to the village. By then the button is gone and
  // both counters are back at 0, so nothing carries over to a later event.
  EXPECT_THAT(ComeHome(), Contains("StreakEventEndedPopup"));
  EXPECT_FALSE(Play().IsShown("StreakButton"));
  EXPECT_EQ(SavedRecord()["cSP"].AsInt(), 0);
  EXPECT_EQ(Record().userViewedStreakProgress, 0);
}

TEST_F(StreakTest, TheNextFollowsTheEndOfTheLastAndItsPlayStartsALevel) {
  ArriveOn("2028-02-29T13:00:00Z", 34);
  // The record still holds the previous event, with three of three steps made and seen. Its end
  // has to be shown before the next event is introduced.
  Record().currentStreakEventId = "Streak_2028_8";
  Record().currentStreakProgress = Record().userViewedStreakProgress = 3;
  Localization::SetLanguage("German");
  Graph().Restart();
  Play().WaitUntil(
      "the end", [&] { return Play().IsShown("StreakEventEndedPopup(Clone)"); }, 30);
  Play().Wait(1);
  Play().Back();
  Play().WaitUntil(
      "the next", [&] { return Play().IsShown("KingQuillo"); }, 30);
  Play().Wait(2);
  Picture("streak-first-german");
  EXPECT_EQ(Record().currentStreakEventId, "Streak_2028_9");
  // The old progress of 3 would have filled the meter, so an empty one shows that the new event
  // began afresh.
  EXPECT_EQ(Fill(), 0);

  Record().highestLevelCompletedIndex = 11;  // The tests have no level 35.
  engine::FindFirst<PlayButtonHud>()->SetLevel(13);
  Play().Tap("Go");
  Play().WaitUntil("the level",
                   [] { return engine::World::Instance().ActiveSceneName() == "VuvavedGameplay"; });
  // The streak stays active in the level although the record now stands at 11, far below what was
  // needed to join: the level counts for joining, not for keeping.
  EXPECT_EQ(ActiveId(), "Streak_2028_9");
  StreakEventsManager::CompleteCurrentEvent();
  // Raised well above the required level, so that the empty id below can't be put down to a low
  // level.
  Record().highestLevelCompletedIndex = 40;
  EXPECT_EQ(ActiveId(), "") << "Only the village offers one";
}

TEST_F(StreakTest, PlayInTheIntroductionStartsALevelAndNoOtherPopupComesBetween) {
  eventsRun = true;
  Device().SetZone("UTC");
  SetDate("2027-03-02T13:00:00Z");
  StartAsVeteran(34);
  EnterWithoutSales();
  // Closes whatever else opens until the introduction is up, and restarts the graph when it has
  // come to rest without it. The limit of 60 rounds keeps the test from hanging if it never comes.
  for (int step = 0; step < 60 && !Play().IsShown("KingQuillo"); ++step) {
    if (Graph().CurrentState() == "Rest") Graph().Restart();  // Other news come first.
    Play().Wait(1);
    if (!ArePopupsAtRest() && !Play().IsShown("KingQuillo")) Play().Back();
  }
  Play().Wait(1);
  engine::FindFirst<PlayButtonHud>()->SetLevel(13);  // The tests have no level 35.
  Play().Tap("Go");
  // The condition also serves as the check: at each poll before the scene changes, an open popup
  // must be one of the streak's. Inside the level the check stops, as the level's own info popup
  // is expected there.
  Play().WaitUntil("the level", [] {
    const bool isInLevel = engine::World::Instance().ActiveSceneName() == "VuvavedGameplay";
    IPopup* popup = NewPopupService::Instance()->ActivePopup();
    if (popup && !isInLevel) EXPECT_THAT(popup->GetGameObject().Name(), testing::StartsWith("Streak"));
    return isInLevel;
  });
  Play().Wait(3);
  EXPECT_TRUE(Play().IsShown("LevelInfoPopup(Clone)"));
  EXPECT_EQ(ActiveId(), "Streak_2027_9");
}

TEST_F(StreakTest, ThePopupShowsNoStepThatWasLostAndTheButtonJoinsTheNextEvent) {
  ArriveOn("2027-03-02T13:00:00Z", 34);
  Welcome();
  Record().userViewedStreakProgress = 2;  // As a kill in a level leaves it.
  Play().Tap("StreakButton");
  Play().Wait(2);
  // Seen progress of 2 would read 2/3, but the streak itself stands at 0, and the meter has to
  // follow the streak.
  EXPECT_EQ(Fill(), 0);
  Play().Back();
  Play().Wait(1);

  // Seven days on, the clock stands at the same point of the following event, so the button starts
  // with 94 hours again.
  Pass(TimeSpan::FromDays(7));
  StreakEventsManager::CompleteCurrentEvent();
  Record().currentStreakProgress = 2;  // As a pause leaves it in which the event ended.
  Play().Tap("StreakButton");
  Play().Wait(1);
  EXPECT_EQ(SavedRecord()["cSEId"].AsText(), "Streak_2027_10");
  EXPECT_EQ(Record().currentStreakProgress, 0);
  EXPECT_THAT(Play().TextOf("StreakButton"), testing::StartsWith("94:"));
}

TEST_F(StreakTest, AStreakOutlastsADamagedOrShortTableButNeverPassesToAnotherEvent) {
  ArriveOn("2027-03-01T13:00:00Z", 40);
  JoinStreak(Play(), 2, {});
  // The JSON breaks off inside the list of events. Loading has to fail with a single error and
  // leave the joined event as it was.
  EXPECT_FALSE(Table().LoadFromJsonString(Table().ToServedForm(R"([{"cohort": "A", "events": [)")));
  EXPECT_THAT(TakeErrors(), testing::SizeIs(1));
  EXPECT_EQ(ActiveId(), "test");

  ASSERT_TRUE(Table().LoadBuiltIn());
  // The built-in table doesn't know the event "test", so nothing is active, yet the progress is
  // kept. It is cleared only when Join() takes up another event.
  EXPECT_EQ(ActiveId(), "");
  EXPECT_EQ(Record().currentStreakProgress, 2);
  Pass(TimeSpan::FromDays(1));
  StreakEventsManager::Join();
  EXPECT_EQ(ActiveId(), "Streak_2027_9");
  EXPECT_EQ(Record().currentStreakProgress, 0);
}

TEST_F(StreakTest, TheTableGoesByCohortLevelVersionAndLocalTime) {
  Device().SetZone("Europe/Berlin");
  StartToPlay();
  // Takes its arguments in another order than StreakEventData, level before version, so that rows
  // can leave out the rarer ones.
  const auto row = [](const char* id, const char* start, int hours, int level = 0, const char* version = "") {
    return StreakEventData{id, version, level, start, hours};
  };
  const char* start = "03/02/2027 12:00:00";
  // Cohort A is listed twice, and rows of both lists must be found. "undated" has no readable
  // start, "future" asks for a version not reached, and "empty" lasts no time, so none of them may
  // ever be chosen.
  Table().UpdateData(
      {{"B", {row("b", start, 2)}},
       {"A", {row("undated", "soon", 99), row("future", start, 2, 0, "999.0"), row("high", start, 2, 50)}},
       {"A", {row("empty", start, 0), row("a", start, 2, 10)}}});
  // Starts in the table are local, month first: 12:00 in Berlin on 2 March is 11:00 UTC.
  const DateTime first = *DateTime::Of(2027, 3, 2, 11, 0, 0, engine::Zone::Utc);
  // Seconds count from the start. Two hours are 7200 seconds: the start belongs to the event, the
  // end doesn't, so 7199 finds "a" and 7200 finds nothing. The level is an inclusive minimum, 10
  // but not 9, and the cohort's case matters.
  const struct {
    int seconds, level;
    const char *cohort, *id;
  } cases[] = {{-1, 10, "A", ""}, {0, 10, "A", "a"},    {7199, 10, "A", "a"}, {7200, 10, "A", ""},
               {0, 9, "A", ""},   {0, 50, "A", "high"}, {0, 1, "B", "b"},     {0, 10, "a", ""}};
  for (const auto& [seconds, level, cohort, id] : cases)
    EXPECT_EQ(Table()
                  .GetEventByDate(first + TimeSpan::FromSeconds(seconds), level, cohort)
                  .value_or(StreakEventData())
                  .m_id,
              id)
        << seconds << " s, level " << level << ", " << cohort;

  LetStreaksRun();
  // "undated" and "future" stand before "high" in the list and are passed over here too.
  EXPECT_EQ(Table().GetNextEventInDays(1).m_id, "high");
  EXPECT_EQ(Table().GetNextEventInDays(0).m_id, "");
  // The group is read at each call, so changing the constant is enough to reach the other cohort's
  // row without loading the table again.
  GameConstants::strings["STREAK_EVENTS_GROUP_NEW"] = "";
  EXPECT_EQ(Table().GetNextEventInDays(1).m_id, "b");
}

}  // namespace
}  // namespace game
