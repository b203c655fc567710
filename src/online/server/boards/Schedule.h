#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/base/Enum.h"
#include "engine/machine/DateTime.h"

namespace engine {
class Fields;
}

namespace online {

class Transaction;

// The version that a board is in.
struct Period {
  int version = 1;
  std::optional<engine::DateTime> nextReset;
  // Of all versions that this server has counted for the schedule. Another server has other ones of the same
  // numbers, and so has this one when it has lost its database.
  std::string series;
};

// From the first day of 1970.
enum class Weekday { Thursday, Friday, Saturday, Sunday, Monday, Tuesday, Wednesday };
ENGINE_ENUM(Weekday, Thursday, Friday, Saturday, Sunday, Monday, Tuesday, Wednesday)

// Ends a round of its boards once a week, in UTC.
//
// The game knows a round that it has paid by its end, and reckons from that, a week each, which number it
// had. So a round keeps the end that games were told, whatever becomes of the server's clock, and no other
// round has the same. Once ends and numbers don't go together any more, rounds end a second later.
struct Schedule {
  Weekday day = Weekday::Monday;
  int hour = 0;
  int minute = 0;
  // The points that a player can win.
  int pointsAMinute = 0;
  int pointsAtOnce = 0;

  // No timer ends a round: this counts those that were over since it was last asked. A clock that is set back
  // undoes none.
  Period PeriodAt(Transaction& db, const std::string& name, engine::DateTime now) const;
  // What the best player can have in that version by now.
  std::int64_t MostIn(int version, const Period& live, engine::DateTime now) const;

  void Fields(engine::Fields& f);

 private:
  std::int64_t FirstResetAfter(std::int64_t time) const;
};

}  // namespace online
