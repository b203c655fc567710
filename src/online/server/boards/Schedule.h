#pragma once

#include <cstdint>
#include <optional>

#include "engine/base/Enum.h"
#include "engine/data/DateTime.h"

namespace engine {
class Fields;
}

namespace online {

// The version that a board is in.
struct Period {
  int version = 1;
  std::optional<engine::DateTime> nextReset;
};

// From the first day of 1970.
enum class Weekday { Thursday, Friday, Saturday, Sunday, Monday, Tuesday, Wednesday };
ENGINE_ENUM(Weekday, Thursday, Friday, Saturday, Sunday, Monday, Tuesday, Wednesday)

// Ends a round of its boards once a week, in UTC. A round has the number of its week, on every server and
// whatever becomes of the clock.
struct Schedule {
  Weekday day = Weekday::Monday;
  int hour = 0;
  int minute = 0;

  Period PeriodAt(engine::DateTime now) const;

  void Fields(engine::Fields& f);
};

}  // namespace online
