#pragma once

#include <string>
#include <vector>

#include "content/records/RewardData.h"
#include "content/tables/ContentTable.h"

namespace game {

// The rows that chests and prizes are drawn from: those that come with the game, until a download replaces
// them. A copy that can't be used changes nothing.
class RewardDatabase {
 public:
  static constexpr int LOCATION_COMPLETED_BASEPOOL = 1000;
  static constexpr int VUVAVEDGOAL_COMPLETED_BASEPOOL = 2000;
  static constexpr int AREACHALLENGE_BASEPOOL = 3000;
  static constexpr int WEEKLYRANKING_BASEPOOL = 4000;
  static constexpr const char* DEFAULT_JSON_FILENAME = "RewardDatabaseV3.json";
  static constexpr const char* DEFAULT_JSON_NAME = "RewardDatabaseV3";

  using Rows = std::vector<RewardData>;
  using Cohorts = engine::OrderedMap<std::string, Rows>;

  RewardDatabase();
  void Load(DownloadManager* downloads) { m_rewards.Load(downloads); }
  void SetRewards(Rows rows);

  // Both hold until the next copy is read.
  const Cohorts& CohortedRewards() const;
  const Rows& GetRewards(const std::string& cohort) const;

  // In the enciphered form in which the table is served.
  bool LoadFromJsonFile(const std::string& path) { return m_rewards.LoadFromJsonFile(path); }
  bool LoadFromJsonString(std::string_view text) { return m_rewards.LoadFromJsonString(text); }
  // Adds the ending.
  bool SaveToJson(const std::string& filename) const { return m_rewards.SaveToJson(filename); }

 private:
  ContentTable<Rows> m_rewards;
  mutable std::shared_ptr<const Rows> indexed_;
  mutable Cohorts m_cohortedRewards;
};

}  // namespace game
