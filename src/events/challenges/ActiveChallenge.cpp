#include "events/challenges/ActiveChallenge.h"

#include "foundation/services/ServerTime.h"
#include "foundation/texts/Localization.h"
#include "foundation/texts/TimeSpanExtensions.h"

namespace game {

std::optional<engine::TimeSpan> TimeUntilEnd(const ChallengeModeData& challenge) {
  if (!ServerTime::isServerTimeFetched()) return std::nullopt;
  return challenge.parsedEndTime - ServerTime::GetCurrentServerDateTime();
}

std::string ChallengeTimeText(std::optional<engine::TimeSpan> left) {
  const engine::TimeSpan time = left.value_or(engine::TimeSpan());
  if (time.Days() < 1 || time.Hours() < 1) return ToClockString(time);
  return std::to_string(time.Days()) + Localization::GetText("DaysAbbreviation") +
         (time.Hours() < 10 ? " 0" : " ") + std::to_string(time.Hours()) +
         Localization::GetText("HoursAbbreviation");
}

}  // namespace game
