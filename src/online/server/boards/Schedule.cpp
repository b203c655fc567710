/*
 * Works out from the time alone which weekly round a board is in and when that round ends.
 */
#include "online/server/boards/Schedule.h"

#include <algorithm>

#include "engine/base/Fields.h"

namespace online {
namespace {

using engine::DateTime;

// In milliseconds.
constexpr std::int64_t kMinute = 60'000, kHour = 60 * kMinute, kDay = 24 * kHour, kWeek = 7 * kDay;
// A Thursday of 2026, before all that is counted.
constexpr std::int64_t kFirstWeek = 2'922 * kWeek;

}  // namespace

Period Schedule::PeriodAt(DateTime now) const {
  const std::int64_t first = kFirstWeek + static_cast<int>(day) * kDay + hour * kHour + minute * kMinute;
  // Ten days after first gives 10 / 7 + 1 = 2, a round that ends 14 days after first. A time
  // before first still gives 1.
  const std::int64_t version = std::max<std::int64_t>((now.UnixMilliseconds() - first) / kWeek + 1, 1);
  return {static_cast<int>(version), DateTime::FromUnixMilliseconds(first + version * kWeek)};
}

void Schedule::Fields(engine::Fields& f) {
  f("day", day);
  f("hour", hour);
  f("minute", minute);
}

}  // namespace online
