#include <set>

#include "content/records/SpecialSaleData.h"
#include "playerdata/repair/RecordClock.h"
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
  EXPECT_FALSE(PutDatesRight(record));
  const Json stored = engine::ToJson(record);
  engine::SetUtcClock({});

  // Ends, and when an event's map began, which only reports ask.
  const std::set<std::string> mayLieAhead{"unlimitedHeartsEndTime", "iGPE", "aMEST"};
  int dates = 0;
  for (const auto& [key, value] : stored.Members()) {
    const auto date = value.IsText() ? DateTime::Parse(value.AsText(), engine::Zone::Utc) : std::nullopt;
    dates += date.has_value();
    if (date && !mayLieAhead.contains(key)) EXPECT_LE(*date, now) << key;
  }
  EXPECT_GT(dates, 10);
  EXPECT_LE(DateTime(record.playerLocations.at(0).lastTimeRequested, engine::Zone::Local), now);
  EXPECT_LE(record.activeSpecialSales.at(0)->startedTime, now.Ticks());
  EXPECT_LE(DateTime(record.lastTimeChooseOneEventPlayer, engine::Zone::Local), now);
  EXPECT_EQ(record.playerLocations.at(1).lastTimeRequested, -1);
}

}  // namespace
}  // namespace game
