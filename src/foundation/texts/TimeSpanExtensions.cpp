/*
 * Writes time spans in two styles. The worded ones choose a first unit and leave the rest to
 * WriteFrom, which takes the abbreviations from Localization, so they follow the current language.
 * The colon forms use digits alone and raise negative spans to zero first.
 */
#include "foundation/texts/TimeSpanExtensions.h"

#include <algorithm>

#include "engine/data/Format.h"
#include "foundation/texts/Localization.h"

namespace game {

namespace {

// Indexes both arrays in WriteFrom, so the order has to match theirs.
enum { kDays, kHours, kMinutes, kSeconds, kUnits };

std::string WriteFrom(int unit, engine::TimeSpan t) {
  const int amounts[] = {t.Days(), t.Hours(), t.Minutes(), t.Seconds()};
  const char* abbreviations[] = {"DaysAbbreviation", "HoursAbbreviation", "MinutesAbbreviation",
                                 "SecondsAbbreviation"};
  const auto write = [&](int i) {
    return std::to_string(amounts[i]) + Localization::GetText(abbreviations[i]);
  };
  const std::string text = write(unit);
  // Skips units that are zero and stops at the first that counts: 2 days, 0 hours, 5 minutes and 9
  // seconds become days and minutes.
  while (++unit < kUnits)
    if (amounts[unit] > 0) return text + ' ' + write(unit);
  return text;
}

}  // namespace

std::string ToAbbreviatedUnitsString(engine::TimeSpan t) {
  return WriteFrom(t.Days() > 0 ? kDays : t.Hours() > 0 ? kHours : t.Minutes() > 0 ? kMinutes : kSeconds, t);
}

std::string DaysToPrettyString(engine::TimeSpan t) {
  return WriteFrom(kDays, t);
}

std::string HoursToPrettyString(engine::TimeSpan t) {
  return WriteFrom(kHours, t);
}

std::string ToColonSeparatedString(engine::TimeSpan t) {
  t = std::max(t, engine::TimeSpan());
  // Total hours take in whole days: 1 day and 2 hours count as 26.
  const int hours = static_cast<int>(t.TotalHours());
  return (hours > 0 ? std::to_string(hours) + ":" : "") +
         engine::Format("{0:00}:{1:00}", t.Minutes(), t.Seconds());
}

std::string ToClockString(engine::TimeSpan t) {
  t = std::max(t, engine::TimeSpan());
  return engine::Format("{0:00}:{1:00}:{2:00}", static_cast<int>(t.TotalHours()), t.Minutes(), t.Seconds());
}

}  // namespace game
