/*
 * Takes a player who has joined four events at once through a long absence, restarts and new
 * calendars, and checks which popups come, what is paid and which events are joined next. The
 * fixture joins the events and keeps copies of their definitions, so that a later start can be
 * given a calendar with these alone. Visits return the names of the popups met, which the tests
 * compare as sets or in order. The last test follows links to the mailbox and the map instead.
 */
#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "account/players/PfUserDataClass.h"
#include "content/records/QuestEventBus.h"
#include "events/challenges/AreaChallengeManager.h"
#include "events/seasonal/SeasonalEventManager.h"
#include "events/streak/StreakEventsManager.h"
#include "foundation/services/ServerTime.h"
#include "progression/quests/QuestManager.h"
#include "story/links/Deeplinks.h"
#include "support/Crowd.h"
#include "support/EventMaps.h"
#include "support/VillageFlowTest.h"

namespace game {
namespace {

using engine::TimeSpan;
using testing::Contains;
using testing::HasSubstr;
using testing::IsSupersetOf;
using testing::Not;

// A player who has joined the map, the seasonal goal, the streak and the area's challenge of one Friday.
class AllEventsTest : public VillageFlowTest {
 protected:
  // The date comes before the start, since it decides which events run. Map and seasonal goal are
  // expected to be joined by entering the village, while the streak is joined by a call.
  AllEventsTest() {
    eventsRun = true;
    SetDate("2027-03-05T18:00:00Z");
    StartInVillage(60);
    map_ = *MinimapEventManager::ShownEvent();
    goal_ = *ActiveSeasonalEvent::Definition();
    StreakEventsManager::Join();
    streak_ = StreakEventsManager::GetActiveEvent().value();
    ActiveAreaChallengeData challenge = AreaChallengeManager::GetCurrentChallengeState().value();
    // The challenge gets some progress, so that there is a result to tell of when it ends.
    ++challenge.progress;
    AreaChallengeManager::SaveChallengeProgress(challenge);
    Play().Wait(0.5);
  }

  // An event that was not joined leaves an empty string, so a test can check for all four at once.
  static Names Joined() {
    const VuvavedPlayerData& record = Record();
    return {record.activeMinimapEventId, record.activeSeasonalEventId, record.currentStreakEventId,
            record.activeAreaChallengeId};
  }
  void ComeBackAfterAYear() {
    Quit();
    // 364 days are 52 whole weeks, so it is a Friday evening again and the calendar stands at the
    // same point of its week.
    Pass(TimeSpan::FromDays(364));
  }
  // At the title, with a calendar that has nothing but what the player has joined.
  void StartBeforeAnythingNew() {
    StartToPlay();
    MinimapEventManager& maps = *MinimapEventManager::Instance();
    SeasonalEventManager& goals = *SeasonalEventManager::Instance();
    StreakEventsDatabase& streaks = StreakEventsManager::Instance()->database;
    // The databases are replaced only after they have finished loading, so that the calendar still
    // on its way doesn't come in on top.
    Play().WaitUntil("the calendar", [&] {
      return maps.m_minimapEventDatabase.IsUpToDate() && goals.m_seasonalEventDatabase.IsUpToDate() &&
             streaks.IsUpToDate();
    });
    ScheduleEventMaps(Play(), {map_});
    // The goal goes into the cohort that the player belongs to now. In another one the manager
    // would not find it.
    goals.m_seasonalEventDatabase.UpdateData({{{SeasonalEventManager::currentCohort(), {goal_}}}});
    streaks.UpdateData({{"A", {streak_}}});
  }

 private:
  // These are values and not references into the managers, since the tests quit and restart the
  // game before using them.
  MinimapEventData map_;
  SeasonalEventData goal_;
  StreakEventData streak_;
};

TEST_F(AllEventsTest, AfterAYearNothingEndsWithoutTheServersTimeAndThenTheNextBegin) {
  const Names joined = Joined();
  ASSERT_THAT(joined, Not(Contains("")));
  ComeBackAfterAYear();
  StartToPlay();
  // Without the server's time the device's clock alone says that a year has gone by, and that must
  // not end or pay anything.
  ServerTime::SetInstance(nullptr);
  // The gift counts as taken today, or its popup would keep the visit below from being empty.
  Record().dailyGiftLastTimeAwarded = engine::DateTime::Now();
  const int wealth = Wealth();
  EXPECT_THAT(Visit(), testing::IsEmpty());
  EXPECT_EQ(Joined(), joined);
  EXPECT_EQ(Wealth(), wealth);

  // After a restart the server's time is there again, so the ends are told, the prizes paid and
  // the next events offered.
  const Names news = VisitAfterRestart();
  EXPECT_GT(Wealth(), wealth) << "the first rank of last year";
  EXPECT_THAT(news, IsSupersetOf({"VuvavedMinimapEventEndedPopup", "SeasonalEventFailedPopup",
                                  "AreaChallengeEndPopup", "VuvavedMinimapEventFTUEPopup",
                                  "SeasonalEventFTUEPopup"}));
  ComeHomeUntilQuiet();
  const int paid = Wealth();
  // Another restart must neither tell of an end nor pay a second time.
  EXPECT_THAT(VisitAfterRestart(), Not(Contains(HasSubstr("End"))));
  EXPECT_EQ(Wealth(), paid);
  for (const std::string& id : joined) EXPECT_THAT(Joined(), Not(Contains(id)));
}

TEST_F(AllEventsTest, EachEndIsToldOnceHoweverOftenTheGameWasRestartedBefore) {
  ComeBackAfterAYear();
  StartBeforeAnythingNew();
  // With the calendar reduced to the old events, the ends come without any new event to join, and
  // the buttons are gone afterwards.
  EXPECT_THAT(Visit(), IsSupersetOf({"DailyGiftCalendar7Popup", "VuvavedMinimapEventEndedPopup",
                                     "AreaChallengeAdvisePopup", "SeasonalEventFailedPopup",
                                     "StreakEventEndedPopup"}));
  for (const char* button : {"MapButton", "SeasonalButton", "StreakButton"})
    EXPECT_FALSE(Play().IsShown(button)) << button;
  // The game is killed and gets the same old calendar once more. The visit stays empty only if the
  // ends were recorded during the one before.
  Kill();
  StartBeforeAnythingNew();
  EXPECT_THAT(Visit(), testing::IsEmpty());
}

TEST_F(AllEventsTest, ButtonsOfKnownEventsStandStillFromTheFirstFrame) {
  // Maps each visible button to its position. Hidden ones are left out, so the comparison also
  // fails when a button appears or vanishes later.
  const auto places = [this] {
    std::map<std::string, std::pair<float, float>> seen;
    for (const char* name : {"MapButton", "SeasonalButton", "ChooseOneButton", "AreaChallengeButton",
                             "TeamBattleButton", "FacebookBadge"}) {
      if (!Play().IsShown(name)) continue;
      const engine::Vec2 place = engine::RectTransform::Of(Play().Find(name)).AnchoredPosition();
      seen[name] = {place.x, place.y};
    }
    return seen;
  };
  const auto expectStill = [&] {
    Restart();
    ReachPlay();
    EnterWithoutSales();
    // The positions are taken right after entering and again after the popups have been played
    // through. They must be equal to the last digit.
    const auto atFirst = places();
    PlayThrough();
    EXPECT_EQ(atFirst, places());
  };
  expectStill();
  // Only the area's challenge and the team's battle, which stand above Connect.
  UseDevice("beginner's");
  StartInVillage(20);
  online::Crowd crowd(Servers());
  // Belonging to a team is what brings the team's battle, and so its button, into the picture.
  crowd.Join(crowd.AddTeam({.name = "Foxes", .members = 3}).id, PfUserDataClass::PlayerId());
  expectStill();
  // Without this check the test would also pass if the button were missing both times.
  EXPECT_TRUE(Play().IsShown("TeamBattleButton"));
}

TEST_F(AllEventsTest, PrizesOfMapAndChallengeComeInOneVisit) {
  // Given the map's number of levels, this finishes the map. Its end is then told by the Completed
  // popup with a prize, and the Ended popup must not follow later.
  MinimapEventManager::Instance()->RecordLevelWin(MinimapEventManager::ShownEvent()->numberOfLevels());
  VuvavedSaveService::Instance()->Save(false);
  ComeBackAfterAYear();
  StartToPlay();
  TakeGift();
  // The order counts here: a prize comes before the map's popup, another after the end of the
  // challenge, and new events are offered only when the old ones are settled.
  EXPECT_THAT(Visit(),
              testing::ElementsAre("RewardSequencePopup", "VuvavedMinimapEventCompletedPopup",
                                   "SeasonalEventFailedPopup", "AreaChallengeEndPopup", "RewardSequencePopup",
                                   "AreaChallengeAdvisePopup", "VuvavedMinimapEventFTUEPopup",
                                   "SeasonalEventFTUEPopup", "SeasonalEventPopup"));
  EXPECT_THAT(ComeHomeUntilQuiet(), Not(Contains("VuvavedMinimapEventEndedPopup")));
  // Popups in such a long row lock the input in turn, and none of these locks may be left over.
  EXPECT_TRUE(shooter::InputLocker::AllInputAllowed());
}

TEST_F(AllEventsTest, LinksLeadToMailAndMapWhereAQuestTellsOfItsProgress) {
  Deeplinks::Process("heartReceived");
  EXPECT_THAT(PlayThrough(), testing::ElementsAre("MailboxPopup"));
  Deeplinks::Process("minimap");
  Play().WaitUntil("the map", [] { return engine::World::Instance().ActiveSceneName() == "VuvavedMiniMap"; });
  Play().Wait(5);
  // A copy of the first active quest, whose at(0) throws if there is none.
  const QuestData quest = QuestManager::GetActiveQuests().at(0)->questData;
  // The event carries the quest's own type, decoration and full amount, so that it matches this
  // quest and moves its progress.
  QuestEventBus::Publish(quest.questType, quest.goalAmount, quest.decorationId);
  Play().Wait(1.4);
  Picture("map-quest");
  EXPECT_TRUE(Play().IsShown("QuestProgressToolTip(ToolTip)"));
}

}  // namespace
}  // namespace game
