#pragma once

#include "engine/base/PerRun.h"

namespace game {

enum class LevelOutcome { WON = 0, LOST = 1, QUIT = 2, CLOSED = 3 };

// What happens in the level under way, for the statistics.
class UserLevelStats {
 public:
  // Forgets the wins and losses of this run, and tells analytics so.
  static void ResetSessionLevelsStats();
  static void FinishTracking(LevelOutcome outcome, bool /*retried*/) { *levelOutcome = outcome; }

  static inline engine::PerRun<int> missionNumber;  // The level's index + 1.
  static inline engine::PerRun<bool> isBrunkoLevel, isMinimapLevel;
  static inline engine::PerRun<LevelOutcome> levelOutcome;
  static inline engine::PerRun<int> totalScore;

  static inline engine::PerRun<int> bubblesUsed;
  static inline engine::PerRun<int> bubblesRemaining, bubblesRemoved, collectedItems;
  static inline engine::PerRun<int> boostersUsed_streakPlusThreeBubbles, boostersUsed_streakSuperRate;
  static inline engine::PerRun<int> colorChanges;  // Swaps in the queue.
  static inline engine::PerRun<int> currencySpentSoft;
  static inline engine::PerRun<int> secondChancesPurchased;
  static inline engine::PerRun<int> superUsedAmount;
  static inline engine::PerRun<bool> boostersUsed_extraBubbles, boostersUsed_starShower;
  static inline engine::PerRun<int> boostersUsed_superfill, boostersUsed_rainbowBubble,
      boostersUsed_horizontalZap, boostersUsed_verticalZap, boostersUsed_colorClear;
  static inline engine::PerRun<int> boostersPurchased_rainbowBubble, boostersPurchased_horizontalZap,
      boostersPurchased_verticalZap, boostersPurchased_colorClear, boostersPurchased_superfill_ingame;
  static inline engine::PerRun<int> boostersPurchased_superfill;
  static inline engine::PerRun<bool> boostersPurchased_extraBubbles, boostersPurchased_starShower;
  static inline engine::PerRun<int> superFillAmount;  // How often the meter became full.

  static inline engine::PerRun<int> sessionWin, sessionLose, sessionSameLevelLose;
  static inline engine::PerRun<bool> sessionLastWin;
};

}  // namespace game
