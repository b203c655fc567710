#pragma once

#include <optional>

#include "events/challenges/EventProgress.h"

namespace game {

struct ActiveAreaChallengeData : EventProgress {};

// Runs the challenge of an area. None is scheduled yet.
class AreaChallengeManager {
 public:
  static void CheckWhichChallengeIsActive() {}
  // Whether one runs that the player has not been told of.
  static bool IsFirstTimeOnAreaChallenge() { return false; }
  static void SetFirstTimeChallengeShowed() {}
  static bool challengeIsInProgress() { return false; }
  static std::optional<ActiveAreaChallengeData> GetCurrentChallengeState() { return std::nullopt; }
  static void SaveChallengeProgress(const ActiveAreaChallengeData&) {}
};

}  // namespace game
