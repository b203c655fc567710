#include "foundation/texts/TimeSpanExtensions.h"

#include <algorithm>

#include "engine/data/Format.h"
#include "foundation/texts/Localization.h"

namespace game {

namespace {

std::string Write(int amount, const char* unit) {
  return std::to_string(amount) + Localization::GetText(unit);
}

}  // namespace

std::string TimeLeftText(engine::TimeSpan left) {
  left = std::max(left, engine::TimeSpan());
  if (left.Days() > 0)
    return Write(left.Days(), "DaysAbbreviation") + ' ' + Write(left.Hours(), "HoursAbbreviation");
  if (left.Hours() > 0)
    return Write(left.Hours(), "HoursAbbreviation") + ' ' + Write(left.Minutes(), "MinutesAbbreviation");
  return engine::Format("{0:00}:{1:00}", left.Minutes(), left.Seconds());
}

}  // namespace game
