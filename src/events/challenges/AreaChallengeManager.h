#pragma once

#include "events/challenges/ActiveChallenge.h"

namespace game {

struct ActiveAreaChallengeData : ActiveChallenge<AreaChallengeModeData> {};

// Runs the challenge of an area. None is scheduled yet.
class AreaChallengeManager {
 public:
  static void CheckWhichChallengeIsActive() {}
  // Whether one runs that the player has not been told of.
  static bool IsFirstTimeOnAreaChallenge() { return false; }
  static void SetFirstTimeChallengeShowed() {}
  static bool challengeIsInProgress() { return ActiveAreaChallengeData::IsRunning(); }
  // Nothing for a player who has no challenge.
  static std::optional<ActiveAreaChallengeData> GetCurrentChallengeState();
  static bool ShouldRewardPlayerIfChallengeComplete();
  static void SaveChallengeProgress(const ActiveAreaChallengeData&) {}
};

}  // namespace game
