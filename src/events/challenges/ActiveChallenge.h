#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/PerRun.h"
#include "events/challenges/ChallengeModeData.h"

namespace shooter {
class IBubble;
}

namespace game {

// The player's part in a challenge, and the current one of its kind. A level counts in a copy of its own,
// which is saved only if the level is won.
template <class Definition>
struct ActiveChallenge {
  // Both are nothing without a current challenge, and while the time is unknown.
  static std::optional<engine::TimeSpan> timeRemaining();
  static std::optional<engine::DateTime> endTime();
  // "2d 05h", or "05:03:09"; never below zero.
  static std::string TimeRemainingText();
  // Both are false while the time is unknown.
  static bool IsRunning() { return timeRemaining() > engine::TimeSpan(); }
  static bool IsOver() { return timeRemaining() && !IsRunning(); }

  void BubblePopped(const shooter::IBubble& bubble);
  void SuperActivated(const std::string& superType);
  void WinLevel(const std::string& superType);
  std::string ToString() const;

  // Another one has become the current one.
  static inline engine::Event<> ChangedEvent;
  static void SetCurrent(Definition challenge);
  static inline engine::PerRun<std::optional<Definition>> challengeData;
  static inline engine::PerRun<int> playerRank;  // As last fetched.

  std::string challengeId;
  int progress = 0;
  bool rewardCollected = false;

 private:
  static bool Counts(EventMissionType deed) {
    return *challengeData && (*challengeData)->missionType == deed;
  }
};

using ActiveChallengeData = ActiveChallenge<ChallengeModeData>;
using ActiveAreaChallengeData = ActiveChallenge<AreaChallengeModeData>;

}  // namespace game
