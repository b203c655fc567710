/*
 * Turns a level's figures into points and berries, with rates read from GameConstants. The success
 * chance selects one of three bands, which names the constants for the score multiplier and the
 * berry bonus. For fills in the score first and then lets ComputeBerryBonus set the two berry
 * parts of the same record.
 */
#include "level/play/LevelReward.h"

#include <cmath>

#include "content/constants/GameConstants.h"

namespace game {
namespace {

using Keys = GameConstantsKeys;

struct DifficultyBand {
  const char* scoreMultiplier;
  const char* berryBonus;
};

const DifficultyBand& BandOf(int levelSuccessChances) {
  static constexpr DifficultyBand kBands[] = {
      {Keys::Difficulty0ScoreMultiplier, Keys::Difficulty0WumpleberryBonus},
      {Keys::Difficulty1ScoreMultiplier, Keys::Difficulty1WumpleberryBonus},
      {Keys::Difficulty2ScoreMultiplier, Keys::Difficulty2WumpleberryBonus}};
  // 20 falls in band 2, 21 and 49 in band 1, 50 in band 0. IsHard is asked first, since numbers
  // below 21 are below 50 as well.
  return kBands[LevelReward::IsHard(levelSuccessChances) ? 2 : levelSuccessChances < 50 ? 1 : 0];
}

}  // namespace

LevelReward LevelReward::For(int levelSuccessChances, int bubblesRemoved, int itemsCollected, int shotsLeft) {
  LevelReward reward{
      .scoreMultiplier = GetScoreMultiplier(levelSuccessChances),
      .totalScore = ComputeTotalScore(levelSuccessChances, bubblesRemoved, itemsCollected, shotsLeft)};
  reward.ComputeBerryBonus(levelSuccessChances, shotsLeft);
  return reward;
}

float LevelReward::GetScoreMultiplier(int levelSuccessChances) {
  return GameConstants::GetFloat(BandOf(levelSuccessChances).scoreMultiplier);
}

int LevelReward::ComputeTotalScore(int levelSuccessChances, int bubblesRemoved, int itemsCollected,
                                   int shotsLeft) {
  const int points = bubblesRemoved * GameConstants::GetInt(Keys::BubblesRemovedScoreMultiplier) +
                     itemsCollected * GameConstants::GetInt(Keys::ItemRescueScoreMultiplier) +
                     shotsLeft * GameConstants::GetInt(Keys::BubblesRemainingScoreMultiplier);
  // Rounds up once, after multiplying the sum: 101 points at 1.5 make 151.5, hence 152.
  return static_cast<int>(std::ceil(GetScoreMultiplier(levelSuccessChances) * static_cast<float>(points)));
}

void LevelReward::ComputeBerryBonus(int levelSuccessChances, int shotsLeft) {
  levelBerryBonus = GameConstants::GetInt(BandOf(levelSuccessChances).berryBonus);
  shotsRemainingBerryBonus = shotsLeft * GameConstants::GetInt(Keys::BubbleBonusWumpleberryMultiplier);
}

}  // namespace game
