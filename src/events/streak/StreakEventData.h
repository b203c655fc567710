#pragma once

#include <optional>
#include <string>
#include <vector>

#include "content/records/BoosterTouple.h"
#include "engine/data/DateTime.h"

namespace game {

enum class StreakLoseType { CompleteDrop = 0, OneDrop = 1 };
ENGINE_ENUM(StreakLoseType, CompleteDrop, OneDrop)

// Some hours in which levels won in a row start the next one with free boosters, one more for each step.
struct StreakEventData {
  static constexpr int MaxStreakCount = 3;

  // In UTC. An event whose start can't be read has neither, and never runs.
  std::optional<engine::DateTime> parsedStartDate() const;
  std::optional<engine::DateTime> EndDate() const;
  bool IsRunningAt(engine::DateTime time) const;
  // By the server's clock; none once it is over, and while that time is unknown.
  std::optional<engine::TimeSpan> TimeRemaining() const;
  std::string TimeRemainingText() const;
  // What so many wins in a row have earned, the best first.
  std::vector<BoosterType> BoostersAt(int progress) const;
  // Names its rewards for the analytics.
  std::string BoostersInOrder() const;

  void Fields(engine::Fields& f);

  std::string m_id;
  std::string m_minVersion;
  int m_requiredLevel = 0;  // The number of the player's next level.
  std::string m_startDate;
  int m_hourDuration = 0;
  StreakLoseType m_streakLoseType = StreakLoseType::CompleteDrop;
  BoosterTouple m_firstStreakReward, m_secondStreakReward, m_thirdStreakReward;
  mutable std::optional<engine::DateTime> m_parsedStartDate;
};

}  // namespace game
