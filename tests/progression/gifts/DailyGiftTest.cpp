/*
 * Plays the village's daily gift through its calendar and chest, and checks the chest's kind, the
 * streak, the quest count and what the player owns. The tests start the village, make a gift due
 * in the live record and restart the village's graph, which then brings up the calendar. Around
 * that they move time and the device's clock, kill the game at a chosen save, leave it overnight
 * or tap on hastily.
 */
#include "content/constants/GameConstants.h"
#include "engine/canvas/Canvas.h"
#include "foundation/collections/ListExtensions.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "support/QuestTally.h"
#include "support/VillageFlowTest.h"

namespace game {
namespace {

using engine::TimeSpan;

class DailyGiftTest : public VillageFlowTest {
 protected:
  static void BecomeDue() {
    Record().timeOfInstall = engine::DateTime::UtcNow() - TimeSpan::FromDays(3);
    Record().dailyGiftLastTimeAwarded = {};
  }
};

// Each day begins at a local time at which it is another day in UTC.
TEST_F(DailyGiftTest, AStreakRunsIntoItsSecondWeekUntilADayIsMissed) {
  // Auckland is 13 hours ahead of UTC in early March, so 11:30Z on the 1st is 00:30 on the 2nd
  // there. Los Angeles is 8 hours behind, so 07:00Z on the 2nd is still 23:00 on the 1st.
  for (auto [group, zone, start] : {std::tuple{"CONTROL", "Pacific/Auckland", "2027-03-01T11:30:00Z"},
                                    {"B", "America/Los_Angeles", "2027-03-02T07:00:00Z"}}) {
    UseDevice(group).SetZone(zone);
    SetDate(start);
    StartInVillage(8);
    GameConstants::strings["FTUE_ABTEST_GROUP"] = group;
    BecomeDue();
    QuestTally quests;
    const engine::DateTime begin = Now();
    // Time only goes on; the device's clock can be put back, or further on.
    const auto chestAfter = [&](int days, int clock = 0) {
      // Days count from `begin`, not from the last call, so a second call for the same day passes
      // no whole day and asks whether another chest comes.
      const TimeSpan wait = begin + TimeSpan::FromDays(days) - Now();
      if (wait > TimeSpan()) Pass(wait);
      Device().clockAhead = TimeSpan::FromDays(clock);
      Graph().Restart();
      if (!Contains(PlayThrough(), "RewardSequencePopup")) return ChestType::None;
      return NewPopupService::Instance()->GetPopup<RewardSequencePopup>("RewardSequencePopup")->chestType;
    };
    using enum ChestType;
    const ChestType chests[] = {Wood, Wood, Wood, group[0] == 'B' ? Wood : Silver, Wood, Wood, Gold, Wood};
    for (int day = 0; day < 8; ++day) {
      EXPECT_EQ(chestAfter(day), chests[day]) << zone << ", day " << day;
      EXPECT_EQ(SavedRecord()["dGS"].AsInt(), day);
    }
    for (int clock : {-4, 0, 30}) EXPECT_EQ(chestAfter(7, clock), None) << zone << ", clock " << clock;
    EXPECT_EQ(chestAfter(9), Wood);
    EXPECT_EQ(SavedRecord()["dGS"].AsInt(), 0);
    // Eight gifts on days 0 to 7 and one on day 9. Day 8 was missed, which set the streak back to
    // 0.
    EXPECT_EQ(quests[QuestType::backToBack], 9);

    EXPECT_EQ(chestAfter(9, 30), None) << "a clock that is a month ahead";
    EXPECT_EQ(chestAfter(9), None);
    EXPECT_EQ(chestAfter(10), Wood);
  }
}

// Each run is killed one save later than the last, until one gets through without a kill and ends
// the loop. After a kill the game starts again from what was saved, and then wealth and quest
// progress must both have risen or both be as before.
TEST_F(DailyGiftTest, KilledAtAnySaveThePlayerGetsTheGiftOnceAndItsQuestCountsItOnce) {
  for (int save = 1;; ++save) {
    UseDevice("phone" + std::to_string(save));
    Prepare(R"({"cQSL": [{"id": "backToBack5"}]})");
    StartInVillage(8);
    BecomeDue();
    const int wealth = Wealth();
    Graph().Restart();
    Play().WaitUntil("the calendar", [] { return NewPopupService::Instance()->ActivePopup(); });
    const bool wasKilled = KillAtSave(save, [this] {
      VuvavedSaveService::Instance()->Save(false);
      PlayThrough();
    });
    if (wasKilled) Start("");
    const bool isPaid = !Record().GetDailyGiftDay();
    EXPECT_EQ(Wealth() > wealth, isPaid) << save;
    EXPECT_EQ(Record().currentQuestStatusList.at(0).progress, isPaid ? 1 : 0) << save;
    if (wasKilled) continue;
    EXPECT_TRUE(isPaid && save > 2);
    return;
  }
}

TEST_F(DailyGiftTest, PutAwayUntilMorningAtAnyMomentTheGiftAndItsStreakStay) {
  AllowErrors("");
  // The cloud would hear that the last gift was taken later than BecomeDue says.
  Spoil(online::Fault::Refuse, {.call = "GetDataFromTable"});
  bool wasOpen = false;
  // Moment -1 leaves with the calendar still open, 0 right after it is sent away, 3 about 0.6
  // seconds later, and so on until the chest is open.
  for (int moment = -1; !wasOpen; ++moment) {
    UseDevice("phone" + std::to_string(moment));
    StartInVillage(8);
    BecomeDue();
    QuestTally quests;
    Graph().Restart();
    Play().WaitUntil("the calendar", [] { return NewPopupService::Instance()->ActivePopup(); });
    Play().Wait(1);
    if (moment >= 0) {
      Play().Back();  // The calendar's end.
      Play().Wait(0.2 * moment);
    }
    const auto* chest = dynamic_cast<RewardSequencePopup*>(NewPopupService::Instance()->ActivePopup());
    wasOpen = chest && chest->IsOn();
    // The reference turns empty when this graph is destroyed, so the wait below cannot end while
    // yesterday's village is still there.
    const engine::Ref village = &Graph();
    Leave();
    Pass(TimeSpan::FromDays(1));
    Return();
    Play().WaitUntil("the morning's village", [&] { return !village; });
    EXPECT_THAT(PlayThrough(), testing::Contains("RewardSequencePopup")) << moment;
    // Yesterday's gift and this morning's. The streak counts from 0, so the second day in a row is
    // 1.
    EXPECT_EQ(quests[QuestType::backToBack], 2) << moment;
    EXPECT_EQ(Record().dailyGiftStreak, 1) << moment;
  }
}

TEST_F(DailyGiftTest, WhoTapsThroughTheChestStartsNoLevelWithTheLastTap) {
  StartInVillage(8);
  const engine::GameObject& button = Play().Find("PlayButton");
  // Kept as a screen position, taken before the popups open, so that the taps below land on
  // whatever lies on top there.
  const engine::Vec2 place =
      button.GetInParents<engine::Canvas>()->WorldToScreen(button.transform.Position());
  BecomeDue();
  Graph().Restart();
  Play().WaitUntil("the calendar", [] { return NewPopupService::Instance()->ActivePopup(); });
  Play().Wait(1);
  Play().Back();
  const auto chest = [] {
    return dynamic_cast<RewardSequencePopup*>(NewPopupService::Instance()->ActivePopup());
  };
  Play().WaitUntil("the chest", [&] { return chest() && chest()->IsOn() && !chest()->IsTransitioningIn(); });
  // Twice a second, as somebody does who has seen enough chests.
  for (const engine::Ref open = chest(); open->IsOn(); Play().Wait(0.45)) Play().TapAt(place);
  Play().TapAt(place);
  Play().Wait(2);
  EXPECT_EQ(engine::World::Instance().ActiveSceneName(), "Collection");
}

}  // namespace
}  // namespace game
