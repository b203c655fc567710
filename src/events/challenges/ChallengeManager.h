#pragma once

#include <optional>
#include <string>

#include "engine/machine/DateTime.h"

namespace game {

// The player's part in the weekly challenge.
struct ActiveChallengeData {
  // By the server's clock; nothing without a challenge.
  static std::optional<engine::TimeSpan> timeRemaining() { return std::nullopt; }
  static std::string TimeRemainingText() { return {}; }
};

// Runs Brunko's weekly challenge. None is scheduled yet.
class ChallengeManager {
 public:
  static std::optional<ActiveChallengeData> GetCurrentChallengeState() { return std::nullopt; }
  static bool challengeIsInProgress() { return false; }
};

}  // namespace game
