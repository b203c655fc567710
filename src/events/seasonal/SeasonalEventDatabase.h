#pragma once

#include <string_view>

#include "engine/base/OrderedMap.h"
#include "events/seasonal/SeasonalEventData.h"
#include "foundation/downloads/ContentFile.h"

namespace game {

// The events of one group of players, in the order in which they are offered.
struct SeasonalEventCohort {
  static constexpr const char* kControl = "CONTROL";

  std::string name = kControl;
  std::vector<SeasonalEventData> seasonalEvents;

  const SeasonalEventData* GetSeasonalEventInfo(const std::string& seasonalEventId) const;
  // The highest level gate first, and then the greatest id.
  void Sort();

  void Fields(engine::Fields& f);
};

// All seasonal events. The build writes them from Data/Tables/SeasonalEvents.schedule.json.
struct SeasonalEventDatabase {
  static constexpr const char* DEFAULT_JSON_FILENAME = "SeasonalEventDatabase.json";
  static constexpr const char* DEFAULT_JSON_NAME = "SeasonalEventDatabase";

  std::vector<SeasonalEventCohort> cohorts;

  // With its dates. Throws for a text that it can't use.
  static SeasonalEventDatabase Parse(std::string_view text, ContentFile::Origin origin);
  // Enciphered, as the server has it; ".json" is added to the name. False where writing failed.
  bool SaveToJson(const std::string& filename) const;
  bool JsonFromGoogle() const { return SaveToJson(DEFAULT_JSON_NAME); }

  const std::vector<SeasonalEventData>& GetSeasonalEventsForCohort(const std::string& cohortName) const;
  // What a cohort lacks is looked for in "CONTROL". Null when the cohort itself is unknown.
  const SeasonalEventData* GetSeasonalEventInfo(const std::string& seasonalEventId,
                                                std::string cohortName) const;
  // By the names of the cohorts that have it.
  engine::OrderedMap<std::string, const SeasonalEventData*> GetSeasonalEventsFromAnyCohort(
      const std::string& seasonalEventId) const;

  // The player's first event that runs within so many days; one without an id for none. With `startsAfter`,
  // the first that also begins later than that.
  SeasonalEventData GetNextSeasonalEventDataForDays(int days, engine::DateTime startsAfter = {}) const;

  static std::string GetIdsString(const SeasonalEventCohort* cohort);

  void Fields(engine::Fields& f);

 private:
  const SeasonalEventCohort* FindCohort(const std::string& cohortName) const;
  bool WarnIfEmpty() const;
};

}  // namespace game
