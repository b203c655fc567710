#pragma once

#include <optional>
#include <string>

#include "engine/base/PerRun.h"
#include "engine/machine/DateTime.h"
#include "events/challenges/EventProgress.h"

namespace game {

// The player's part in the weekly challenge.
struct ActiveChallengeData : EventProgress {
  // By the server's clock; nothing without a challenge.
  static std::optional<engine::TimeSpan> timeRemaining() { return std::nullopt; }
  static std::string TimeRemainingText() { return {}; }

  static inline engine::PerRun<int> playerRank;  // The final one.
  std::string challengeId;
};

// Runs Brunko's weekly challenge. None is scheduled yet.
class ChallengeManager {
 public:
  static void CheckWhichChallengeIsActive() {}
  static bool challengeIsInProgress() { return false; }
  static std::optional<ActiveChallengeData> GetCurrentChallengeState() { return std::nullopt; }
  static bool ShouldRewardPlayerIfChallengeComplete() { return false; }
  static void SaveChallengeProgress(const ActiveChallengeData&) {}
};

}  // namespace game
