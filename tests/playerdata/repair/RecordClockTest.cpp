/*
 * Runs a fully filled player record through PutDatesRight at a fixed noon, then searches its
 * stored form for dates still ahead of that moment. The first call comes offline, before
 * ServerTime has been told the time, and the later ones after it, so the order matters. Clock and
 * device are shared globals, put back before the checks.
 */
#include <set>

#include "content/records/SpecialSaleData.h"
#include "engine/device/Device.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/repair/RecordClock.h"
#include "support/FullRecord.h"
#include "support/WorldTest.h"

namespace game {
namespace {

using engine::DateTime;
using engine::Json;

class RecordClockTest : public WorldTest {};

// Fails for a new date without a rule.
TEST_F(RecordClockTest, NothingThatThePlayerWaitsFromLiesAhead) {
  const auto now = *DateTime::Of(2020, 5, 4, 12, 0, 0, engine::Zone::Utc);
  engine::SetUtcClock([now] { return now; });
  engine::Device::Instance().isOnline = [] { return false; };
  ServerTime::CreateInternetChecker();
  VuvavedPlayerData record = FullRecord();
  const VuvavedPlayerData bought = record;
  // It reports a change, yet must leave the two ends below alone while only the device vouches for
  // the time.
  EXPECT_TRUE(PutDatesRight(record));
  EXPECT_EQ(record.unlimitedHeartsEndTime, bought.unlimitedHeartsEndTime)
      << "the device's clock may be behind";
  EXPECT_EQ(record.interstitialGracePeriodEndDate, bought.interstitialGracePeriodEndDate);
  ServerTime::Take(now, engine::Time::Real());
  EXPECT_TRUE(PutDatesRight(record));
  // Once the time is known, a further pass has to find nothing left to change.
  EXPECT_FALSE(PutDatesRight(record));
  const Json stored = engine::ToJson(record);
  engine::SetUtcClock({});
  engine::Device::Instance() = {};

  // Ends, and when an event's map began, which only reports ask.
  const std::set<std::string> mayLieAhead{"unlimitedHeartsEndTime", "iGPE", "aMEST"};
  int dates = 0;
  for (const auto& [key, value] : stored.Members()) {
    const auto date = value.IsText() ? DateTime::Parse(value.AsText(), engine::Zone::Utc) : std::nullopt;
    dates += date.has_value();
    if (date && !mayLieAhead.contains(key)) EXPECT_LE(*date, now) << key;
  }
  // Keeps the loop from passing merely because no text was read as a date.
  EXPECT_GT(dates, 10);
  // The loop sees texts at the top level, so times kept as numbers or inside lists are checked one
  // by one.
  EXPECT_LE(DateTime(record.playerLocations.at(0).lastTimeRequested, engine::Zone::Local), now);
  EXPECT_LE(record.activeSpecialSales.at(0)->startedTime, now.Ticks());
  EXPECT_LE(DateTime(record.lastTimeChooseOneEventPlayer, engine::Zone::Local), now);
  EXPECT_EQ(record.playerLocations.at(1).lastTimeRequested, -1);
}

}  // namespace
}  // namespace game
