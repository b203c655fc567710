#pragma once

#include <optional>
#include <string>

#include "engine/base/PerRun.h"
#include "events/challenges/ChallengeModeData.h"
#include "events/challenges/EventProgress.h"

namespace game {

// By the server's clock, and nothing until that is known. Negative once the challenge is over.
std::optional<engine::TimeSpan> TimeUntilEnd(const ChallengeModeData& challenge);
// "2d 05h", or "05:03:09"; never below zero.
std::string ChallengeTimeText(std::optional<engine::TimeSpan> left);

// The player's part in a challenge, and the current one of its kind.
template <class Definition>
struct ActiveChallenge : EventProgress {
  static std::optional<engine::TimeSpan> timeRemaining() {
    return *challengeData ? TimeUntilEnd(**challengeData) : std::nullopt;
  }
  static std::string TimeRemainingText() { return ChallengeTimeText(timeRemaining()); }
  // Both are false while the time is unknown.
  static bool IsRunning() { return timeRemaining() > engine::TimeSpan(); }
  static bool IsOver() { return timeRemaining() && !IsRunning(); }

  static inline engine::PerRun<std::optional<Definition>> challengeData;
  static inline engine::PerRun<int> playerRank;  // As last fetched.

  std::string challengeId;
  int progress = 0;
  bool rewardCollected = false;
};

}  // namespace game
