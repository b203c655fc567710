#pragma once

namespace game {

// What a level earns: the harder it is and the more shots are left, the more.
struct LevelReward {
  // The rate is the share of players, in percent, that the level is meant to let win.
  static LevelReward For(int targetWinRate, int bubblesRemoved, int itemsCollected, int shotsLeft);
  static bool IsHard(int targetWinRate) { return targetWinRate < 21; }

  int Berries() const { return levelBerryBonus + shotsRemainingBerryBonus; }

  float scoreMultiplier = 0;
  int totalScore = 0;
  int levelBerryBonus = 0;
  int shotsRemainingBerryBonus = 0;
};

}  // namespace game
