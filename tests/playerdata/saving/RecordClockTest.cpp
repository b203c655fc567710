/*
 * Checks what becomes of dates ahead of the present, first in PutDatesRight on a single record and
 * then in MergePlayerData, where the device and the cloud disagree. The first test pins the clock
 * to a fixed noon and frees it before the checks, while the merges use the running time. A cloud
 * date that is days ahead must lose, but one a few seconds ahead counts.
 */
#include <set>

#include "content/records/SpecialSaleData.h"
#include "playerdata/saving/RecordClock.h"
#include "playerdata/saving/RecordMerge.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "support/FullRecord.h"
#include "support/WorldTest.h"

namespace game {
namespace {

using engine::DateTime;
using engine::Json;

// Fails for a new date without a rule.
TEST(RecordClockTest, NothingThatThePlayerWaitsFromLiesAhead) {
  const auto now = *DateTime::Of(2020, 5, 4, 12, 0, 0, engine::Zone::Utc);
  engine::SetUtcClock([now] { return now; });
  VuvavedPlayerData record = FullRecord();
  EXPECT_TRUE(PutDatesRight(record));
  // A second pass over corrected dates must change nothing.
  EXPECT_FALSE(PutDatesRight(record));
  const Json stored = engine::ToJson(record);
  engine::SetUtcClock({});

  // Ends, and when events began, which only reports ask.
  const std::set<std::string> mayLieAhead{"unlimitedHeartsEndTime", "iGPE", "uHETS", "aMEST", "aSEPST"};
  int dates = 0;
  for (const auto& [key, value] : stored.Members()) {
    // Cut to its day, a date is read as midnight, so a time later on 4 May still passes here.
    const auto date =
        value.IsText() ? DateTime::ParseExact(value.AsText().substr(0, 10), "yyyy-MM-dd", engine::Zone::Utc)
                       : std::nullopt;
    dates += date.has_value();
    if (date && !mayLieAhead.contains(key)) EXPECT_LE(*date, now) << key;
  }
  // Without this the loop could pass by recognising no dates at all.
  EXPECT_GT(dates, 10);
  EXPECT_LE(DateTime(record.playerLocations.at(0).lastTimeRequested, engine::Zone::Local), now);
  EXPECT_LE(record.activeSpecialSales.at(0)->startedTime, now.Ticks());
  EXPECT_LE(DateTime(record.lastTimeChooseOneEventPlayer, engine::Zone::Local), now);
  EXPECT_EQ(record.playerLocations.at(1).lastTimeRequested, -1);
}

TEST(RecordClockTest, ADateAheadInTheCloudDoesNotBeginTheWaitAnewWithEachSync) {
  const DateTime now = DateTime::UtcNow(), ahead = now + engine::TimeSpan::FromDays(30);
  VuvavedPlayerData own = VuvavedSaveService::NewSave();
  own.highestLevelCompletedIndex = 9;
  // Copied after the level is set, so both sides have the same progress and only the dates differ.
  VuvavedPlayerData cloud = own;
  own.wumpleBerriesLastCollectedTime = own.unlimitedHeartsStartTime = now - engine::TimeSpan::FromHours(2);
  own.unlimitedHeartsEndTime = now;
  cloud.wumpleBerriesLastCollectedTime = cloud.unlimitedHeartsStartTime = ahead;
  // Taken at its word, this would give the player two hours of unlimited lives that begin in 30
  // days, where the own record says they have just ended.
  cloud.unlimitedHeartsEndTime = ahead + engine::TimeSpan::FromHours(2);
  const VuvavedPlayerData merged = MergePlayerData(own, cloud);
  EXPECT_EQ(merged.wumpleBerriesLastCollectedTime, own.wumpleBerriesLastCollectedTime);
  EXPECT_EQ(merged.unlimitedHeartsEndTime, own.unlimitedHeartsEndTime);
}

// What one is granted, the other hears of within the same second.
TEST(RecordClockTest, TwoDevicesMayDifferByAMomentAboutTheTime) {
  const engine::DateTime now = engine::DateTime::UtcNow();
  VuvavedPlayerData own = VuvavedSaveService::NewSave();
  VuvavedPlayerData cloud = own;
  // Five seconds ahead is taken for a difference between clocks, so the cloud's two hours are
  // kept.
  cloud.unlimitedHeartsStartTime = now + engine::TimeSpan::FromSeconds(5);
  cloud.unlimitedHeartsEndTime = now + engine::TimeSpan::FromHours(2);
  EXPECT_EQ(MergePlayerData(own, cloud).unlimitedHeartsEndTime, cloud.unlimitedHeartsEndTime);
}

}  // namespace
}  // namespace game
