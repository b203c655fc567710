/*
 * Checks the rows as they are parsed and sorts them by cohort when they are first asked for. The
 * lookup methods share one index, which is rebuilt once the content table holds another copy.
 */
#include "progression/rewards/RewardDatabase.h"

#include "engine/data/DataError.h"

namespace game {
namespace {

RewardDatabase::Rows Parse(std::string_view text, ContentFile::Origin origin) {
  auto rows = ContentTable<RewardDatabase::Rows>::ParseJson(text, origin);
  for (const RewardData& row : rows) {
    const std::string where = "a row of pool " + std::to_string(row.pool);
    if (row.weight < 0) throw engine::DataError(where + " has a weight below 0");
    for (const BoosterTouple& entry : row.boosters)
      if (entry.Lowest() < 0 || entry.Lowest() > entry.Highest())
        throw engine::DataError(where + " has an impossible amount of " + engine::EnumName(entry.booster));
  }
  return rows;
}

}  // namespace

RewardDatabase::RewardDatabase()
    : m_rewards({.fileName = DEFAULT_JSON_FILENAME, .builtIn = "RewardDatabase.json"}, Parse) {}

void RewardDatabase::SetRewards(Rows rows) {
  m_rewards.UpdateData(std::move(rows));
}

const RewardDatabase::Cohorts& RewardDatabase::CohortedRewards() const {
  // Holding the copy that was indexed keeps its address from being used again, so equal pointers
  // mean the same rows.
  if (indexed_ == m_rewards.Get()) return m_cohortedRewards;
  indexed_ = m_rewards.Get();
  m_cohortedRewards.clear();
  // Rows keep their order within a cohort.
  for (const RewardData& row : *indexed_) m_cohortedRewards[row.cohort].push_back(row);
  return m_cohortedRewards;
}

const RewardDatabase::Rows& RewardDatabase::GetRewards(const std::string& cohort) const {
  // Static, because a reference to it is returned for an unknown cohort.
  static const Rows kNone;
  const Rows* rows = CohortedRewards().Find(cohort);
  return rows ? *rows : kNone;
}

}  // namespace game
