#include "online/server/boards/Schedule.h"

#include <cstdlib>

#include "engine/base/Fields.h"
#include "engine/machine/Random.h"
#include "online/server/Database.h"

namespace online {
namespace {

using engine::DateTime;

// In milliseconds.
constexpr std::int64_t kSecond = 1'000, kMinute = 60 * kSecond, kHour = 60 * kMinute, kDay = 24 * kHour,
                       kWeek = 7 * kDay;

// Nobody waits for an end that is further away: the clock ran ahead when it was set, or is behind now.
constexpr std::int64_t kLongestRound = 5 * kWeek;
// Nobody was away for so long: the clock was put right, or wrong.
constexpr std::int64_t kMostMissed = 50;
// Whoever played in a round has its prize by then, so that its number isn't reckoned any more.
constexpr std::int64_t kForgotten = 10 * kWeek;

struct Round {
  std::int64_t version = 0;
  std::int64_t ends = 0;
};

// The number of a new round with that end; nothing if games would take it for another, or another for it.
std::optional<std::int64_t> NumberFor(Transaction& db, const std::string& schedule, std::int64_t last,
                                      std::int64_t ends) {
  const auto told = db.One(
      "SELECT version, ends FROM board_rounds WHERE schedule = ?1 AND ends % ?3 = ?2 % ?3 "
      "ORDER BY ends DESC LIMIT 1",
      schedule, ends, kWeek);
  if (!told) return last + 1;
  const std::int64_t since = ends - told->Int(1), number = told->Int(0) + since / kWeek;
  if (since > 0 && number > last && number <= last + kMostMissed) return number;
  return since > kForgotten ? std::optional(last + 1) : std::nullopt;
}

Round Begin(Transaction& db, const std::string& schedule, std::int64_t reset) {
  const std::int64_t last =
      db.One("SELECT ifnull(max(version), 0) FROM board_rounds WHERE schedule = ?", schedule)->Int(0);
  std::int64_t ends = reset;
  std::optional<std::int64_t> number;
  while (!(number = NumberFor(db, schedule, last, ends))) ends += kSecond;
  db.Run("INSERT INTO board_rounds (schedule, version, ends) VALUES (?, ?, ?)", schedule, *number, ends);
  return {*number, ends};
}

}  // namespace

Period Schedule::PeriodAt(Transaction& db, const std::string& name, DateTime now) const {
  const auto stored = db.One(
      "SELECT version, ends, cutoff, series FROM board_rounds JOIN board_periods USING (schedule) "
      "WHERE schedule = ? ORDER BY version DESC LIMIT 1",
      name);
  Round live = stored ? Round{stored->Int(0), stored->Int(1)} : Round();
  const std::int64_t time = now.UnixMilliseconds(), noted = stored ? stored->Int(2) : 0;
  const std::string series = stored ? stored->Text(3) : engine::NewGuidDigits();

  // Where the end is too far away, the round is over with this week, unless the clock is put right until
  // then. That also holds once the end has come nearer.
  std::int64_t cutoff = 0;
  if (noted > 0 && std::abs(noted - time) < kLongestRound && live.ends > time + kWeek)
    cutoff = noted;
  else if (live.ends > time + kLongestRound)
    cutoff = FirstResetAfter(time);
  if (time >= (cutoff > 0 ? cutoff : live.ends)) {
    live = Begin(db, name, FirstResetAfter(time));
    cutoff = 0;
  }
  if (!stored || cutoff != noted)
    db.Run("REPLACE INTO board_periods (schedule, series, cutoff) VALUES (?, ?, ?)", name, series, cutoff);
  return {static_cast<int>(live.version), DateTime::FromUnixMilliseconds(live.ends), series};
}

std::int64_t Schedule::MostIn(int version, const Period& live, DateTime now) const {
  std::int64_t played = kWeek - live.nextReset->UnixMilliseconds() + now.UnixMilliseconds();
  // One that is over had its whole time. So may one that begins in the future, since the clock was set back.
  if (version < live.version || played < 0) played = kWeek;
  return pointsAtOnce + played / kMinute * pointsAMinute;
}

std::int64_t Schedule::FirstResetAfter(std::int64_t time) const {
  const std::int64_t inWeek = static_cast<int>(day) * kDay + hour * kHour + minute * kMinute;
  const std::int64_t reset = time - time % kWeek + inWeek;
  return reset > time ? reset : reset + kWeek;
}

void Schedule::Fields(engine::Fields& f) {
  f("day", day);
  f("hour", hour);
  f("minute", minute);
  f("pointsAMinute", pointsAMinute);
  f("pointsAtOnce", pointsAtOnce);
}

}  // namespace online
