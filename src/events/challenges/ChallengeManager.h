#pragma once

#include "events/challenges/ActiveChallenge.h"

namespace game {

// The player's part in the weekly challenge.
struct ActiveChallengeData : ActiveChallenge<ChallengeModeData> {};

// Runs Brunko's weekly challenge. None is scheduled yet.
class ChallengeManager {
 public:
  static void CheckWhichChallengeIsActive() {}
  static bool challengeIsInProgress() { return ActiveChallengeData::IsRunning(); }
  // Nothing for a player who has no challenge.
  static std::optional<ActiveChallengeData> GetCurrentChallengeState();
  static bool ShouldRewardPlayerIfChallengeComplete();
  static void SaveChallengeProgress(const ActiveChallengeData&) {}
};

}  // namespace game
