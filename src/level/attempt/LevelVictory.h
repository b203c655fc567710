#pragma once

#include <optional>

#include "level/attempt/LevelPart.h"
#include "level/play/LevelReward.h"

namespace game {

// Books a won level, and lets the VictoryPopups follow its fireworks.
class LevelVictory : public LevelPart {
 public:
  bool IsBooked() const { return reward_.has_value(); }
  const LevelReward& Reward() const { return *reward_; }
  bool IsHighScore() const { return m_gotHighScore; }

  // All is booked before the fireworks, so that nothing is lost with the game's end.
  void HandleWinEventStart();
  void Win();

 private:
  void BookProgress();
  void BookMainMapLevel(VuvavedPlayerData& record);
  static void AdvanceStreak(VuvavedPlayerData& record);
  static void ForgetLosses();

  std::optional<LevelReward> reward_;
  bool m_gotHighScore = false;
  bool didTriggerEndGamePopup = false;
};

}  // namespace game
