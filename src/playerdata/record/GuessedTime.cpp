#include "playerdata/record/GuessedTime.h"

#include <algorithm>
#include <limits>

#include "foundation/services/ServerTime.h"

namespace game::GuessedTime {

using engine::DateTime;
using engine::TimeSpan;

TimeSpan ErrorOf(DateTime guess) {
  // Two answers of servers may differ by a moment, too.
  if (guess <= ServerTime::BestGuess() + TimeSpan::FromMinutes(1)) return ServerTime::ErrorOfGuess(guess);
  // None is before an earlier run's, so one that lies ahead is as wrong as those of this run, but for the
  // time between the two.
  return ServerTime::ErrorOfGuess(DateTime(std::numeric_limits<std::int64_t>::max(), engine::Zone::Utc));
}

DateTime RightDay(DateTime guessed) {
  const TimeSpan day = TimeSpan::FromDays(1);
  if (ServerTime::ErrorOfGuess(guessed + day) != TimeSpan()) return ServerTime::RightDay(guessed);
  const DateTime noon = guessed + TimeSpan(day.Ticks() / 2);
  return std::min(noon + ErrorOf(guessed), ServerTime::BestGuess()).ToLocal().Midnight();
}

}  // namespace game::GuessedTime
