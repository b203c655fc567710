#pragma once

#include <optional>

#include "engine/base/PerRun.h"
#include "events/challenges/EventProgress.h"

namespace game {

struct ChallengeModeData;

struct ActiveAreaChallengeData : EventProgress {
  // Null without a challenge.
  static const ChallengeModeData* challengeData() { return nullptr; }

  static inline engine::PerRun<int> playerRank;  // The final one.
};

// Runs the challenge of an area. None is scheduled yet.
class AreaChallengeManager {
 public:
  static void CheckWhichChallengeIsActive() {}
  // Whether one runs that the player has not been told of.
  static bool IsFirstTimeOnAreaChallenge() { return false; }
  static void SetFirstTimeChallengeShowed() {}
  static bool challengeIsInProgress() { return false; }
  static std::optional<ActiveAreaChallengeData> GetCurrentChallengeState() { return std::nullopt; }
  static bool ShouldRewardPlayerIfChallengeComplete() { return false; }
  static void SaveChallengeProgress(const ActiveAreaChallengeData&) {}
};

}  // namespace game
