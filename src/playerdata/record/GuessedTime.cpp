#include "playerdata/record/GuessedTime.h"

#include <algorithm>
#include <limits>

#include "engine/base/PerRun.h"
#include "engine/objects/Time.h"
#include "foundation/services/ServerTime.h"

namespace game::GuessedTime {
namespace {

using engine::DateTime;
using engine::TimeSpan;

engine::PerRun<TimeSpan> learntError;

// Of the guesses of this run. None is before an earlier run's, so those that lie ahead are wrong by as much,
// but for the time between the two runs.
TimeSpan ErrorOfThisRun() {
  if (!ServerTime::isServerTimeFetched()) return *learntError;
  return ServerTime::ErrorOfGuess(DateTime(std::numeric_limits<std::int64_t>::max(), engine::Zone::Utc));
}

// Before this run a clock that is ahead now may still have been right.
bool WasMadeByThisClock(DateTime guess) {
  const DateTime start = ServerTime::BestGuess() - TimeSpan::FromSeconds(engine::Time::Real());
  return *learntError > TimeSpan() || guess >= start;
}

}  // namespace

void Learn(TimeSpan error) {
  *learntError = error;
}

DateTime Now() {
  return ServerTime::isServerTimeFetched() ? ServerTime::BestGuess() : ServerTime::BestGuess() + *learntError;
}

TimeSpan ErrorOf(DateTime guess) {
  if (guess > Now()) return ErrorOfThisRun();
  if (ServerTime::isServerTimeFetched()) return ServerTime::ErrorOfGuess(guess);
  return WasMadeByThisClock(guess) ? *learntError : TimeSpan();
}

DateTime RightDay(DateTime guessed) {
  const TimeSpan day = TimeSpan::FromDays(1);
  if (ServerTime::ErrorOfGuess(guessed + day) != TimeSpan()) return ServerTime::RightDay(guessed);
  const DateTime noon = guessed + TimeSpan(day.Ticks() / 2);
  return std::min(noon + ErrorOf(guessed), Now()).ToLocal().Midnight();
}

}  // namespace game::GuessedTime
