#pragma once

namespace game {

// What a level earns: the harder it is and the more shots are left, the more. `levelSuccessChances` is the
// share of players, in percent, that the level is meant to let win.
struct LevelReward {
  static LevelReward For(int levelSuccessChances, int bubblesRemoved, int itemsCollected, int shotsLeft);
  static float GetScoreMultiplier(int levelSuccessChances);
  static int ComputeTotalScore(int levelSuccessChances, int bubblesRemoved, int itemsCollected,
                               int shotsLeft);
  static bool IsHard(int levelSuccessChances) { return levelSuccessChances < 21; }

  void ComputeBerryBonus(int levelSuccessChances, int shotsLeft);
  int Berries() const { return levelBerryBonus + shotsRemainingBerryBonus; }

  float scoreMultiplier = 0;
  int totalScore = 0;
  int levelBerryBonus = 0;
  int shotsRemainingBerryBonus = 0;
};

}  // namespace game
