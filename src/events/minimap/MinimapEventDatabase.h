#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "events/minimap/MinimapEventData.h"
#include "foundation/downloads/ContentFile.h"

namespace game {

// The events of one test group of players.
struct MinimapEventCohort {
  // Null, and a line in the log, for an id that it lacks.
  const MinimapEventData* GetMinimapEventData(const std::string& minimapEventId) const;
  // The highest required level first, and within one the highest id.
  void Sort();

  void Fields(engine::Fields& f);

  std::string name = "CONTROL";
  std::vector<MinimapEventData> minimapEvents;
};

// The schedule of event maps. Its look-ups take cohorts of one name as one, keep the first event of each id,
// and leave out those that need a newer version of the game.
class MinimapEventDatabase {
 public:
  static constexpr const char* DEFAULT_JSON_FILENAME = "MinimapEventDatabase.json";
  static constexpr const char* DEFAULT_JSON_NAME = "MinimapEventDatabase";

  using Events = std::vector<const MinimapEventData*>;

  explicit MinimapEventDatabase(std::vector<MinimapEventCohort> cohorts = {})
      : cohorts_(std::move(cohorts)) {}
  // A copy's look-ups would point into the original.
  MinimapEventDatabase(MinimapEventDatabase&&) = default;
  MinimapEventDatabase& operator=(MinimapEventDatabase&&) = default;

  // From readable JSON. Throws engine::DataError.
  static MinimapEventDatabase Parse(std::string_view json, ContentFile::Origin origin);
  static bool MeetsVersionRequirement(const MinimapEventData& event);

  const std::vector<MinimapEventCohort>& cohorts() const { return cohorts_; }
  // For authoring. What was looked up before is void.
  std::vector<MinimapEventCohort>& EditCohorts() {
    m_cohortedTable.reset();
    return cohorts_;
  }
  // Null for none.
  const MinimapEventData* GetMinimapEventData(const std::string& id, const std::string& cohort) const;
  // In the table's order.
  const Events& GetMinimapEventData(const std::string& cohort) const;

  // For authoring, in the enciphered form that is served. Saving adds ".json" to the name. Loading throws
  // engine::DataError for what it can't read, and then changes nothing.
  [[nodiscard]] bool SaveToJson(const std::string& filename) const;
  void LoadFromJsonFile(const std::string& path);
  void LoadFromJsonString(std::string_view served);

 private:
  struct Lookup {
    Events inOrder;
    std::map<std::string_view, const MinimapEventData*> byId;
  };

  const Lookup& LookupOf(const std::string& cohort) const;

  std::vector<MinimapEventCohort> cohorts_;
  mutable std::optional<std::map<std::string, Lookup>> m_cohortedTable;
};

}  // namespace game
