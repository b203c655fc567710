/*
 * Works out from one streak event's table row when it runs, how long it has left and which
 * boosters a streak earns. All times derive from the parsed start date: if that cannot be read,
 * the event has no end, never runs and shows a remaining time of zero.
 */
#include "events/streak/StreakEventData.h"

#include "events/schedule/EventDates.h"
#include "foundation/texts/TimeSpanExtensions.h"

namespace game {

using engine::DateTime;
using engine::TimeSpan;

void StreakEventData::Fields(engine::Fields& f) {
  f("m_id", m_id);
  f("m_minVersion", m_minVersion);
  f("m_requiredLevel", m_requiredLevel);
  f("m_startDate", m_startDate);
  f("m_hourDuration", m_hourDuration);
  f("m_streakLoseType", m_streakLoseType);
  f("m_firstStreakReward", m_firstStreakReward);
  f("m_secondStreakReward", m_secondStreakReward);
  f("m_thirdStreakReward", m_thirdStreakReward);
}

std::optional<DateTime> StreakEventData::parsedStartDate() const {
  // Only a successful parse is kept; a failed one is tried again on the next call.
  if (!m_parsedStartDate) m_parsedStartDate = ParseEventDate(m_startDate);
  return m_parsedStartDate;
}

std::optional<DateTime> StreakEventData::EndDate() const {
  const std::optional<DateTime> start = parsedStartDate();
  return start ? std::optional(*start + TimeSpan::FromHours(m_hourDuration)) : std::nullopt;
}

bool StreakEventData::IsRunningAt(DateTime time) const {
  const std::optional<DateTime> start = parsedStartDate();
  // The start belongs to the event, the end does not. EndDate has a value whenever the start has
  // one.
  return start && *start <= time && time < *EndDate();
}

std::optional<TimeSpan> StreakEventData::TimeRemaining() const {
  const std::optional<TimeSpan> left = EndDate() ? TimeUntil(*EndDate()) : std::nullopt;
  // An empty optional compares as less than any value, so no date, zero and a negative rest all
  // give none.
  return left > TimeSpan() ? left : std::nullopt;
}

std::string StreakEventData::TimeRemainingText() const {
  return ToClockString(TimeRemaining().value_or(TimeSpan()));
}

std::vector<BoosterType> StreakEventData::BoostersAt(int progress) const {
  std::vector<BoosterType> boosters;
  // Rewards add up, the latest first: a progress of 2 gives the second booster, then the first.
  // Beyond 3 nothing more is added.
  if (progress >= 3) boosters.push_back(m_thirdStreakReward.booster);
  if (progress >= 2) boosters.push_back(m_secondStreakReward.booster);
  if (progress >= 1) boosters.push_back(m_firstStreakReward.booster);
  return boosters;
}

std::string StreakEventData::BoostersInOrder() const {
  return engine::EnumName(m_firstStreakReward.booster) + "+" +
         engine::EnumName(m_secondStreakReward.booster) + "+" + engine::EnumName(m_thirdStreakReward.booster);
}

}  // namespace game
