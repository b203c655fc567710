#include "foundation/texts/TimeSpanExtensions.h"

#include <algorithm>

#include "engine/machine/Format.h"
#include "foundation/texts/Localization.h"

namespace game {

namespace {

enum Unit { Days, Hours, Minutes, Seconds, End };

int AmountOf(Unit unit, engine::TimeSpan t) {
  const int amounts[] = {t.Days(), t.Hours(), t.Minutes(), t.Seconds()};
  return amounts[unit];
}

std::string Write(Unit unit, engine::TimeSpan t) {
  constexpr const char* kAbbreviations[] = {"DaysAbbreviation", "HoursAbbreviation", "MinutesAbbreviation",
                                            "SecondsAbbreviation"};
  return std::to_string(AmountOf(unit, t)) + Localization::GetText(kAbbreviations[unit]);
}

Unit FirstThatCounts(Unit from, engine::TimeSpan t) {
  while (from != End && AmountOf(from, t) == 0) from = static_cast<Unit>(from + 1);
  return from;
}

std::string WriteFrom(Unit first, engine::TimeSpan t) {
  const Unit second = FirstThatCounts(static_cast<Unit>(first + 1), t);
  return second == End ? Write(first, t) : Write(first, t) + ' ' + Write(second, t);
}

}  // namespace

std::string ToAbbreviatedUnitsString(engine::TimeSpan t) {
  return WriteFrom(std::min(FirstThatCounts(Days, t), Seconds), t);
}

std::string DaysToPrettyString(engine::TimeSpan t) {
  return WriteFrom(Days, t);
}

std::string HoursToPrettyString(engine::TimeSpan t) {
  return WriteFrom(Hours, t);
}

std::string ToClockString(engine::TimeSpan t) {
  if (t < engine::TimeSpan()) t = {};
  return engine::Format("{0:00}:{1:00}:{2:00}", static_cast<int>(t.TotalHours()), t.Minutes(), t.Seconds());
}

std::string ToColonSeparatedString(engine::TimeSpan t) {
  int hours = static_cast<int>(t.TotalHours());
  std::string text = engine::Format("{0:00}:{1:00}", t.Minutes(), t.Seconds());
  return hours == 0 ? text : std::to_string(hours) + ":" + text;
}

}  // namespace game
