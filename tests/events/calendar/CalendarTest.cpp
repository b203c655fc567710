/*
 * Plays the game through its own buttons and checks that the events calendar tells the truth about
 * what runs, what is locked and what is still to come. Most tests set the date, enter the village
 * with a number of levels won, open the calendar and then compare either its event list or the
 * badges on its rows. The fixture's helpers build on each other: GoTo uses Choose, which uses
 * Open, and Open needs a village with no other popup in the way. Tests therefore call AwaitVillage
 * before they open the calendar again. Progress is changed directly in the save record, and time
 * is moved by SetDate before the start and by Pass during play.
 */
#include "BubbleShooterFramework/sources/MaxPlayableLevel.h"
#include "account/players/PfUserDataClass.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/Screen.h"
#include "engine/device/Device.h"
#include "engine/graphs/StateGraph.h"
#include "engine/objects/World.h"
#include "events/calendar/EventsCalendarPopup.h"
#include "events/calendar/EventsCalendarUiElement.h"
#include "events/challenges/AreaChallengeManager.h"
#include "events/chooseone/ChooseOneEventData.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "events/minimap/MinimapEventManager.h"
#include "events/schedule/EventDates.h"
#include "events/seasonal/SeasonalEventManager.h"
#include "foundation/protection/SecurePlayerPrefs.h"
#include "foundation/services/ServerTime.h"
#include "foundation/texts/Localization.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "support/Crowd.h"
#include "support/CutOffTexts.h"
#include "support/FixedLevels.h"
#include "support/GameTest.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

using engine::TimeSpan;
using testing::ElementsAre;
using enum EventType;

class CalendarTest : public GameTest {
 protected:
  // A Friday evening: map, seasonal goal and streak all run.
  CalendarTest() {
    eventsRun = true;
    SetDate("2027-03-05T18:00:00Z");
  }

  static std::string Scene() { return engine::World::Instance().ActiveSceneName(); }
  // Gives an empty string when no popup is active, so tests can compare with "" to prove that
  // nothing was left open.
  static std::string TopPopup() {
    const IPopup* popup = NewPopupService::Instance()->ActivePopup();
    return popup ? popup->GetGameObject().Name() : "";
  }

  // Returns a copy of the popup's list, so callers may keep the events after the popup has closed.
  // The popup itself stays open. The cast is to a reference and throws if some other popup is on
  // top, which ends the test there instead of reading wrong data.
  std::vector<EventCalendarData> Open() {
    Play().Tap("EventWallButton");
    Play().Wait(0.5);
    // The wall button may bring up the calendar at once or merely a sheet of further buttons. In
    // the second case there is no popup yet, and the sheet's own Calendar button has to be tapped.
    if (TopPopup().empty()) Play().Tap("Events/Sheet/Calendar");
    Play().Wait(1.5);
    return dynamic_cast<EventsCalendarPopup&>(*NewPopupService::Instance()->ActivePopup())._activeEvents;
  }

  // Joins the names of the active badges from the first row to the last, each followed by a space,
  // as in "Go Completed ". A row with two active badges adds two words and a row without one adds
  // none, so a comparison with the whole string also notices those.
  std::string StatesOfTheRows() {
    Open();
    std::string states;
    for (auto* row : Play().Find(TopPopup()).GetAllInChildren<EventsCalendarUiElement>())
      for (const std::string state : {"Go", "Completed", "Coming", "Locked"})
        if (row->Object().Find("Card/" + state)->IsActive()) states += state + " ";
    return states;
  }

  // Opens the calendar, and names the first row that `is` accepts "Chosen".
  void Choose(const std::function<bool(const EventCalendarData&)>& is) {
    // The position in the event list is used as the position among the rows, so both must have the
    // same order. A failed ASSERT leaves this helper but not the test that called it, which then
    // goes on without a "Chosen" row.
    const auto events = Open();
    const auto found = std::ranges::find_if(events, is);
    ASSERT_NE(found, events.end());
    const auto rows = Play().Find(TopPopup()).GetAllInChildren<EventsCalendarUiElement>();
    rows.at(found - events.begin())->Object().SetName("Chosen");
    Play().ScrollTo("Chosen");
  }
  // Takes the first row of that type and taps its Go button, which must be active. The two seconds
  // let whatever it leads to arrive before the caller looks.
  void GoTo(EventType type) {
    Choose([type](const EventCalendarData& event) { return event.type == type; });
    Play().Tap("Chosen/Card/Go");
    Play().Wait(2);
  }
};

TEST_F(CalendarTest, RowsAreOrderedByStateAndWithinItByDateOrLevel) {
  Start("EmptyScene");
  VuvavedSaveService::Record()->highestLevelCompletedIndex = 28;
  // The id matches the row "played" below, which makes that row a completed one.
  VuvavedSaveService::Record()->minimapEventsPlayed = {"played"};
  const auto row = [&](const char* id, int startsInDays, int level, bool isTop = false) {
    const engine::DateTime start = Now() + TimeSpan::FromDays(startsInDays);
    // Each row lasts five days, so even "far", which began four days ago, is still running and is
    // held back by its level alone.
    return EventCalendarData{Minimap_fall, id, "", start, start + TimeSpan::FromDays(5), level, true, isTop};
  };
  std::vector<std::string> ids;
  for (const EventCalendarData& event : EventsCalendarPopup::OrderEventsByDate(
           {row("far", -4, 50), row("locked top", -1, 31, true), row("later", 3, 1), row("soon", 1, 30),
            row("played", -3, 1), row("young", -1, 1), row("old", -2, 1), row("top", 0, 1, true)}))
    ids.push_back(event.id);
  // The groups are playable, completed, coming and locked. "top" leads although "old" began
  // earlier, but being top does not lift "locked top" out of the last group. With index 28 the
  // next level is 30, so "soon" at level 30 counts as coming, while levels 31 and 50 are locked.
  // "played" stays behind "young" in spite of its earlier start.
  EXPECT_THAT(ids, ElementsAre("top", "old", "young", "played", "soon", "later", "locked top", "far"));

  // One reading of the clock serves the checks below, so they share the same edge. A start exactly
  // eight days ahead is accepted and one a second later is not. An end that has passed or a start
  // that was never set also rules an event out.
  const engine::DateTime now = ServerTime::Now(), edge = now + TimeSpan::FromDays(8);
  const TimeSpan second = TimeSpan::FromSeconds(1);
  EXPECT_TRUE(IsValidDateTime(edge, edge + second, 8));
  EXPECT_FALSE(IsValidDateTime(edge + second, edge + second, 8));
  EXPECT_FALSE(IsValidDateTime(now - second, now - second, 8));
  EXPECT_FALSE(IsValidDateTime(ParseEventDate(kUnsetEventDate), edge, 8));
}

TEST_F(CalendarTest, TheWallCountsEventsAndEachRowLeadsToItsOwn) {
  StartInVillage(60);
  EXPECT_EQ(Play().TextOf("EventWallButton/Badge"), "3");
  GoTo(ChooseOne);
  EXPECT_THAT(TopPopup(), testing::StartsWith("ChooseOneEventRulePopup"));
  // The count is hidden while the popup is up. Its return is used at the end of this test as the
  // sign that the village is back.
  EXPECT_FALSE(Play().IsShown("EventWallButton/Badge"));
  AwaitVillage();

  GoTo(AreaChallenge);
  EXPECT_THAT(TopPopup(), testing::StartsWith("AreaChallenge"));
  AwaitVillage();

  Choose([](const EventCalendarData& event) { return event.IsMap(); });
  Picture("calendar");
  // From Friday 18:00 to Thursday 12:00 is 138 hours, and a few seconds have gone by since the
  // start, hence 137:59. The seconds are left open because they depend on how long the steps took.
  EXPECT_THAT(Play().TextOf("Chosen/Card/Time"), testing::StartsWith("137:59:"));
  Pass(TimeSpan::FromHours(1));
  // Gives the label time to be written anew after the jump.
  Play().Wait(1);
  EXPECT_THAT(Play().TextOf("Chosen/Card/Time"), testing::StartsWith("136:59:"));
  Play().Tap("Chosen/Card/Go");
  Play().WaitUntil("the map", [] { return Scene() == "VuvavedMiniMap"; });
  Play().Wait(2);
  Play().Back();
  Play().WaitUntil("the village counts again", [this] { return Play().IsShown("EventWallButton/Badge"); });
}

TEST_F(CalendarTest, NothingIsAnnouncedThatNeverComesOrOfferedBeforeItCanBePlayed) {
  StartInVillage(60);
  engine::StateGraph::FindByName("FSM")->SetEnabled(false);  // It would lead to the places of those levels.
  // A reference into the record, so assigning to it in the loop changes the progress that the
  // calendar reads.
  int& won = VuvavedSaveService::Record()->highestLevelCompletedIndex;
  const int boxesLevel = ChooseOneEventManager::GetCurrentEvent()->minLevel;
  for (const int next : {boxesLevel, boxesLevel + 1, MaxPlayableLevel::MaxLevelNumber() + 1}) {
    SCOPED_TRACE(next);
    // The record holds the index of the last level won, counted from zero, so the next level is
    // that index plus two. To have level 30 next, the index must be 28.
    won = next - 2;
    const auto events = Open();
    const auto boxes = std::ranges::find(events, ChooseOne, &EventCalendarData::type);
    ASSERT_NE(boxes, events.end());
    // The calendar has to agree with the manager that runs the event, whichever answer that is at
    // this level.
    EXPECT_EQ(boxes->IsEventUnlocked(), ChooseOneEventManager::IsEventActiveAndEnable());
    // The comparison turns into 1 or 0. One area challenge is expected at the first two levels and
    // none once there is no level left to play.
    EXPECT_EQ(std::ranges::count(events, AreaChallenge, &EventCalendarData::type), next <= boxesLevel + 1);
    AwaitVillage();
  }
}

TEST_F(CalendarTest, ShowsWhatIsLockedCompletedOrComingAndAGoalLeadsIntoTheLevel) {
  SetDate("2027-03-08T18:00:00Z");
  levelsTeach = true;
  StartInVillage(32);
  Localization::SetLanguage(Language::German);
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  // Entering the active map among the played ones is what turns its row to Completed.
  record.minimapEventsPlayed.push_back(record.activeMinimapEventId);
  EXPECT_EQ(StatesOfTheRows(), "Go Go Go Completed Locked ");
  Picture("calendar-german");
  AwaitVillage();
  // More levels won lift the lock, but the event's date is still ahead, so the last row changes
  // from Locked to Coming and not to Go.
  record.highestLevelCompletedIndex = 33;
  EXPECT_EQ(StatesOfTheRows(), "Go Go Go Completed Coming ");
  EXPECT_EQ(Play().TextOf("Coming"), "Dienstag/Samstag");
  Picture("calendar-coming");
  // Findings from the popup and from the village buttons gather in one set, so a failure names
  // them together.
  std::set<std::string> cutOff;
  for (const std::string& shown : {TopPopup(), std::string("Events/Buttons")})
    FindCutOffTexts(Play().Find(shown), "calendar", cutOff);
  EXPECT_THAT(cutOff, testing::IsEmpty());
  AwaitVillage();

  // Marks the area challenge as already announced. Otherwise its advice would come before the
  // level.
  AreaChallengeManager::SetFirstTimeChallengeShowed();
  GoTo(LevelChallenge);
  Play().WaitUntil("the level", [] { return Scene() == "VuvavedGameplay"; });
}

TEST_F(CalendarTest, AGoalIsCompletedFromItsLastPointUntilItEnds) {
  StartInVillage(60, [] { SeasonalEventManager::Init(); });
  // Closes the calendar after each look, so that it can be opened afresh and shows the state of
  // that moment. The goal must be in the list, for the result of the search is used without a
  // check.
  const auto isCompleted = [&] {
    const auto events = Open();
    const bool answer =
        std::ranges::find(events, LevelChallenge, &EventCalendarData::type)->IsEventCompleted();
    AwaitVillage();
    return answer;
  };
  EXPECT_FALSE(isCompleted());
  // This is a copy. The new progress counts once it is handed back through
  // SetNewSeasonalEventData.
  ActiveSeasonalEvent goal = SeasonalEventManager::GetCurrentSeasonalEventState().value();
  goal.progress = ActiveSeasonalEvent::Definition()->amount;
  SeasonalEventManager::SetNewSeasonalEventData(goal, false);
  EXPECT_TRUE(isCompleted());
  SeasonalEventManager::ResetSeasonalEventData();  // As the reward does.
  // The running progress is gone by now, so the calendar must know of the completion from
  // something else.
  EXPECT_TRUE(isCompleted());
}

TEST_F(CalendarTest, PlayRightAfterAGoalHasBegunLeadsToALevelThatCounts) {
  SetDate("2027-03-08T11:50:00Z");
  StartInVillage(60);
  UseRealLevels();
  AreaChallengeManager::SetFirstTimeChallengeShowed();
  SeasonalEventManager::ResetSeasonalEventData();  // The last one's reward is paid.
  // Measures from the present moment, since the start has already used up part of the ten minutes.
  // The goal thus begins while the player is in the village, not before.
  Pass(*engine::DateTime::Parse("2027-03-08T12:00:00Z", engine::Zone::Utc) - Now());
  GoTo(LevelChallenge);
  Play().WaitUntil("the level's popup",
                   [] { return TopPopup().find("LevelInfoPopup") != std::string::npos; });
  // 8 March 2027 is the Monday of ISO week 10, so this is the new goal's id and not that of the
  // week before.
  EXPECT_EQ(VuvavedSaveService::Record()->activeSeasonalEventId, "Week_2027_10");
}

TEST_F(CalendarTest, WhoPlaysForAStreakBeforeItIsIntroducedTakesPartInIt) {
  StartInVillage(60);
  // Without this the last check would prove nothing, as the streak might have been joined during
  // the start.
  ASSERT_EQ(VuvavedSaveService::Record()->currentStreakEventId, "");
  GoTo(SteakEvent);
  EXPECT_EQ(VuvavedSaveService::Record()->currentStreakEventId, "Streak_2027_9");
}

TEST_F(CalendarTest, AnAreaChallengeThatIsOverIsNoneToCome) {
  StartInVillage(60);
  EXPECT_EQ(std::ranges::count(Open(), AreaChallenge, &EventCalendarData::type), 1);
  // The calendar opened by the line above stays open while the days pass, and Init then fills the
  // same popup again.
  Pass(TimeSpan::FromDays(5));
  auto& calendar = dynamic_cast<EventsCalendarPopup&>(*NewPopupService::Instance()->ActivePopup());
  calendar.Init();
  EXPECT_EQ(std::ranges::count(calendar._activeEvents, AreaChallenge, &EventCalendarData::type), 0);
}

TEST_F(CalendarTest, AMapOpensWithItsLevelAndByTheServersClock) {
  SetDate("2027-03-05T11:00:00Z");  // An hour too early.
  // The device reads 13:00 while the server says 11:00. A calendar that trusted the device would
  // already offer the map, which opens at 12:00.
  Device().clockAhead = TimeSpan::FromHours(2);
  StartInVillage(60);
  const auto isMap = [](const EventCalendarData& event) { return event.IsMap(); };
  Choose(isMap);
  Picture("calendar-too-early");
  EXPECT_TRUE(Play().IsShown("Chosen/Card/Coming"));
  EXPECT_FALSE(Play().IsShown("Chosen/Card/Go"));
  AwaitVillage();
  Play().Tap("MapButton");
  Play().Wait(1.5);
  // The tap must not leave the village: a hint appears instead of the map.
  EXPECT_EQ(Scene(), "Collection");
  EXPECT_EQ(Play().TextOf("Text(ToolTip)"), Localization::GetText("MiniMapEvent_ComingSoon"));

  const MinimapEventManager& maps = *MinimapEventManager::Instance();
  // These indexes make 30 and 31 the next level. At both, the row must follow the map's own rule
  // for its level.
  for (const int index : {28, 29}) {
    VuvavedSaveService::Record()->highestLevelCompletedIndex = index;
    const auto events = Open();
    EXPECT_EQ(std::ranges::find_if(events, isMap)->IsEventUnlocked(),
              maps.LevelRequirementMet(*MinimapEventManager::ShownEvent()))
        << index;
    AwaitVillage();
  }
}

TEST_F(CalendarTest, TheRowsAreTheSameWhateverTheDevicesClockSays) {
  std::string rightOnes;
  // Zero has to come first, because the rows seen with a correct clock are what the other two
  // passes are measured against.
  for (const int daysAhead : {0, 365, -2}) {
    SCOPED_TRACE(daysAhead);
    // A device of its own for each pass keeps the progress of one from reaching the next.
    UseDevice(std::to_string(daysAhead)).clockAhead = TimeSpan::FromDays(daysAhead);
    StartInVillage(60, [&] { VuvavedSaveService::Record()->timeOfInstall = Now(); });
    const std::string states = StatesOfTheRows();
    if (rightOnes.empty()) rightOnes = states;
    EXPECT_EQ(states, rightOnes);
    AwaitVillage();
    Choose([](const EventCalendarData& event) { return event.IsMap(); });
    Picture("calendar " + std::to_string(daysAhead));
    EXPECT_THAT(Play().TextOf("Chosen/Card/Time"), testing::StartsWith("137:59:"));
  }
}

TEST_F(CalendarTest, WhoCameWithoutANetworkFindsTheAreaChallengeRunningOnceThereIsOne) {
  StartInVillage(60);
  AllowErrors("");
  Quit();
  Device().isOnline = false;
  StartToPlay();
  EnterGame();
  AwaitVillage();
  Device().isOnline = true;
  // Leaves the game time to notice the network and fetch the challenge on its own, without a
  // restart.
  Play().Wait(12);
  AwaitVillage();
  Choose([](const EventCalendarData& event) { return event.type == AreaChallenge; });
  Picture("calendar-network-came-later");
  EXPECT_TRUE(Play().IsShown("Chosen/Card/Go"));
}

TEST_F(CalendarTest, TheAdviceOrALackOfLivesComesFirstAndLeavesNothingOpen) {
  StartInVillage(60);
  UseRealLevels();
  // Resets the mark for the present challenge, so that its advice is due again.
  const auto forgetAdvice = [] {
    SecurePlayerPrefs::SetInt(
        "KEY_FIRSTTIME_AREA_LEADERBOARDOPEN" + VuvavedSaveService::Record()->activeAreaChallengeId, 0);
  };
  // One step back must leave no popup at all, which shows that the calendar did not stay open
  // underneath.
  const auto expectAlone = [&](const std::string& popup) {
    EXPECT_THAT(TopPopup(), testing::HasSubstr(popup));
    Play().Back();
    Play().Wait(1);
    EXPECT_EQ(TopPopup(), "");
  };
  forgetAdvice();
  GoTo(AreaChallenge);
  expectAlone("AreaChallengeAdvisePopup");

  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  record.hearts = record.extraHearts = 0;
  // Starting the refill at this moment keeps a heart from having grown back before the tap.
  record.heartReplenishStartTime = Now();
  GoTo(SteakEvent);
  expectAlone("NoHeartsPopup");
}

TEST_F(CalendarTest, ButtonsKeepTheirSizeAndTheRestWaitBehindTheWall) {
  StartInVillage(60);
  online::Crowd crowd(Servers());
  crowd.Join(crowd.AddTeam({.name = "Foxes"}).id, PfUserDataClass::PlayerId());
  // Joining happens on the server. Asking for the team's data lets the game learn of it.
  PfUserDataClass::GetClanData("Foxes", [](ClanLookup) {});
  Play().Find("Events/Buttons").Find("FacebookLikeButton")->SetActive(true);
  Play().Wait(1);
  Picture("village-all-buttons");
  // Looks at the horizontal place alone: a button counts as in reach when both its left and right
  // edges are on the screen. It also checks that the button is as wide as the wall's own, so none
  // was shrunk to make room.
  const auto isInReach = [&](const char* button) {
    const engine::Rect place = engine::RectTransform::Of(Play().Find(button)).OnScreen();
    EXPECT_FLOAT_EQ(place.width, engine::RectTransform::Of(Play().Find("EventWallButton")).OnScreen().width);
    return place.x >= 0 && place.Max().x <= engine::Screen::Size().x;
  };
  EXPECT_TRUE(isInReach("MapButton"));
  EXPECT_FALSE(isInReach("AreaChallengeButton"));

  Play().Tap("EventWallButton");
  Play().Wait(0.5);
  Picture("village-event-wall");
  for (const char* button : {"AreaChallengeButton", "TeamBattleButton", "FacebookLikeButton"})
    EXPECT_TRUE(isInReach(button)) << button;
  Play().Tap("AreaChallengeButton");
  Play().Wait(1.5);
  EXPECT_THAT(TopPopup(), testing::StartsWith("AreaChallenge"));
  AwaitVillage();
  EXPECT_FALSE(isInReach("AreaChallengeButton")) << "a tap closes the sheet";

  // The two ways to put the sheet away without choosing anything: going back, and a second tap on
  // the wall.
  const std::function<void()> closings[] = {[&] { Play().Back(); }, [&] { Play().Tap("EventWallButton"); }};
  for (const auto& close : closings) {
    Play().Tap("EventWallButton");
    Play().Wait(0.5);
    // The sheet must really have been open, or the checks after closing it would pass without
    // meaning.
    ASSERT_TRUE(isInReach("AreaChallengeButton"));
    close();
    Play().Wait(0.5);
    EXPECT_FALSE(isInReach("AreaChallengeButton"));
    EXPECT_EQ(TopPopup(), "") << "nobody has asked for more";
    AwaitVillage();
  }
}

}  // namespace
}  // namespace game
