#pragma once

#include <optional>
#include <string>

#include "engine/base/PerRun.h"
#include "engine/machine/DateTime.h"
#include "progression/rewards/BoosterTouple.h"

namespace game {

enum class StreakLoseType { CompleteDrop = 0, OneDrop = 1 };

struct StreakEventData {
  static constexpr int MaxStreakCount = 3;

  std::optional<engine::TimeSpan> TimeRemaining() const { return timeRemaining; }
  // Names its rewards for the analytics.
  std::string BoostersInOrder() const { return {}; }

  StreakLoseType m_streakLoseType = StreakLoseType::CompleteDrop;
  std::string m_id;
  std::optional<engine::TimeSpan> timeRemaining;
  int m_requiredLevel = 0;
  BoosterTouple m_firstStreakReward, m_secondStreakReward, m_thirdStreakReward;

  engine::DateTime parsedStartDate() const { return {}; }
};

// Runs the events that reward levels won in a row. None is scheduled yet.
class StreakEventsManager {
 public:
  static inline engine::PerRun<std::optional<StreakEventData>> activeEvent;

  static std::optional<StreakEventData> GetActiveEvent() { return *activeEvent; }
  static void CompleteCurrentEvent() { activeEvent->reset(); }
  // One without an id for none.
  static StreakEventData GetNextStreakEventsData(int /*days*/) { return {}; }
};

}  // namespace game
