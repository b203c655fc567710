#include "foundation/texts/TimeSpanExtensions.h"

#include <iterator>

#include "engine/machine/Format.h"
#include "foundation/texts/Localization.h"

namespace game {

std::string ToPrettyString(engine::TimeSpan t) {
  struct Unit {
    int amount;
    const char* abbreviation;
  };
  const Unit units[] = {{t.Days(), "DaysAbbreviation"},
                        {t.Hours(), "HoursAbbreviation"},
                        {t.Minutes(), "MinutesAbbreviation"},
                        {t.Seconds(), "SecondsAbbreviation"}};
  std::string text;
  int written = 0;
  for (const Unit& unit : units) {
    bool isOnly = &unit == std::end(units) - 1 && written == 0;
    if (written == 2 || (unit.amount == 0 && !isOnly)) continue;
    if (written++ > 0) text += ' ';
    text += std::to_string(unit.amount) + Localization::GetText(unit.abbreviation);
  }
  return text;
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
