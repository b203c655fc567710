/*
 * Searches a table of cohorts, each with its list of events, in three ways: by time within one
 * cohort, by id across cohorts, and ahead by a number of days. Each search returns a copy of its
 * first match, so the order in the table decides between events that overlap. While there is no
 * table, the searches find nothing.
 */
#include "events/streak/StreakEventsDatabase.h"

#include <algorithm>

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "events/schedule/EventDates.h"

namespace game {

void StreakEventsCohortDataPair::Fields(engine::Fields& f) {
  f("cohort", cohort);
  f("events", events);
}

StreakEventsDatabase::StreakEventsDatabase()
    : ContentTable({.fileName = DEFAULT_JSON_FILENAME, .builtIn = "StreakEventsDatabase.json"}) {}

// The level passed in is compared as the number of the next level: 10 meets an m_requiredLevel of
// 10, 9 doesn't.
std::optional<StreakEventData> StreakEventsDatabase::GetEventByDate(engine::DateTime dateTime,
                                                                    int highestLevelPlayed,
                                                                    const std::string& cohortGroup) const {
  if (!Get()) return std::nullopt;
  for (const auto& [cohort, events] : *Get()) {
    if (cohort != cohortGroup) continue;
    for (const StreakEventData& event : events)
      if (highestLevelPlayed >= event.m_requiredLevel && event.IsRunningAt(dateTime) &&
          MeetsVersionRequirement(event))
        return event;
  }
  return std::nullopt;
}

// Checks no date, level or version, so an event that the player has joined is still found after it
// has ended.
std::optional<StreakEventData> StreakEventsDatabase::GetEventDataById(const std::string& eventId) const {
  if (!Get()) return std::nullopt;
  for (const StreakEventsCohortDataPair& pair : *Get())
    for (const StreakEventData& event : pair.events)
      if (event.m_id == eventId) return event;
  return std::nullopt;
}

// An unreadable start is an empty optional, which compares as less than a time, so such an event
// is passed over.
StreakEventData StreakEventsDatabase::GetNextEventInDays(int days, engine::DateTime startsAfter) const {
  if (!Get() || Get()->empty()) return {};
  const auto own = std::ranges::find(*Get(), GameConstants::GetString(GameConstantsKeys::StreakEventsGroup),
                                     &StreakEventsCohortDataPair::cohort);
  // A cohort that isn't in the table falls back on the first one listed.
  for (const StreakEventData& event : (own == Get()->end() ? Get()->front() : *own).events)
    if (IsValidDateTime(event.parsedStartDate(), event.EndDate(), days) &&
        event.parsedStartDate() > startsAfter && MeetsVersionRequirement(event))
      return event;
  return {};
}

bool StreakEventsDatabase::MeetsVersionRequirement(const StreakEventData& event) {
  return MeetsMinVersion(event.m_minVersion, "StreakEventDatabase");
}

}  // namespace game
