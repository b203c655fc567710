#pragma once

#include <optional>
#include <string>
#include <vector>

#include "content/tables/ContentTable.h"
#include "engine/data/DateTime.h"

namespace game {

// Some hours in which no level costs a life.
struct UnlimitedHeartsEventData {
  // In UTC. An event whose start can't be read never runs.
  std::optional<engine::DateTime> startDate() const;
  bool IsRunningAt(engine::DateTime time) const;

  void Fields(engine::Fields& f);

  std::string m_id;
  std::string m_startDate;
  int m_hourDuration = 0;
  std::string m_messageLocalizationId;
  mutable std::optional<engine::DateTime> m_parsedStartDate;
};

struct UnlimitedHeartsCohortDataPair {
  std::string cohort;
  std::vector<UnlimitedHeartsEventData> events;

  void Fields(engine::Fields& f);
};

// The events of every cohort, which only the server has. The build makes them of
// Data/Tables/UnlimitedHeartsEvents.schedule.json.
class UnlimitedHeartsEventDatabase : public ContentTable<std::vector<UnlimitedHeartsCohortDataPair>> {
 public:
  static constexpr const char* jsonFileName = "UnlimitedHeartsEventDatabase.json";

  UnlimitedHeartsEventDatabase();

  // The first of the cohort that runs then. Without one, a beginner of the test group gets an hour of their
  // own, which only the first caller on a device hears of. None before a table has been read.
  std::optional<UnlimitedHeartsEventData> GetEventByDate(engine::DateTime dateTime,
                                                         const std::string& cohortGroup) const;
};

}  // namespace game
