#pragma once

#include <optional>
#include <string>
#include <vector>

#include "content/tables/ContentTable.h"
#include "events/streak/StreakEventData.h"

namespace game {

struct StreakEventsCohortDataPair {
  std::string cohort;
  std::vector<StreakEventData> events;

  void Fields(engine::Fields& f);
};

// The streak events of every cohort. The build makes them of Data/Tables/StreakEvents.schedule.json.
class StreakEventsDatabase : public ContentTable<std::vector<StreakEventsCohortDataPair>> {
 public:
  static constexpr const char* DEFAULT_JSON_FILENAME = "StreakEventsDatabaseV3.json";

  StreakEventsDatabase();

  // The first of the cohort that runs then, and that the player's level and version allow.
  std::optional<StreakEventData> GetEventByDate(engine::DateTime dateTime, int highestLevelPlayed,
                                                const std::string& cohortGroup) const;
  // In any cohort.
  std::optional<StreakEventData> GetEventDataById(const std::string& eventId) const;
  // The first of the player's cohort that runs or starts within so many days, whatever level it asks for; one
  // without an id for none. Given a time, only one that starts after it.
  StreakEventData GetNextEventInDays(int days, engine::DateTime startsAfter = {}) const;
  static bool MeetsVersionRequirement(const StreakEventData& event);
};

}  // namespace game
