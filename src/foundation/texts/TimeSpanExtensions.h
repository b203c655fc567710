#pragma once

#include <string>

#include "engine/data/DateTime.h"

namespace game {

// The two largest units that count, in the player's language: "2d 3h", "1h 5s", "42s".
std::string ToAbbreviatedUnitsString(engine::TimeSpan t);
inline std::string ToPrettyString(engine::TimeSpan t) {
  return ToAbbreviatedUnitsString(t);
}
// The days, or hours, even if there are none, and the next unit that counts: "0d 3h", "0h 42s".
std::string DaysToPrettyString(engine::TimeSpan t);
std::string HoursToPrettyString(engine::TimeSpan t);

// "26:05:03", and without hours "05:03"; never below zero.
std::string ToColonSeparatedString(engine::TimeSpan t);
// As most countdowns run, always with hours: "26:05:03", "00:05:03"; never below zero.
std::string ToClockString(engine::TimeSpan t);

}  // namespace game
