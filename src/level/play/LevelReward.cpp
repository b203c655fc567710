#include "level/play/LevelReward.h"

#include <cmath>

#include "foundation/constants/GameConstants.h"

namespace game {

LevelReward LevelReward::For(int targetWinRate, int bubblesRemoved, int itemsCollected, int shotsLeft) {
  using Keys = GameConstantsKeys;
  constexpr const char* kMultipliers[] = {Keys::Difficulty0ScoreMultiplier, Keys::Difficulty1ScoreMultiplier,
                                          Keys::Difficulty2ScoreMultiplier};
  constexpr const char* kBonuses[] = {Keys::Difficulty0WumpleberryBonus, Keys::Difficulty1WumpleberryBonus,
                                      Keys::Difficulty2WumpleberryBonus};
  const int band = IsHard(targetWinRate) ? 2 : targetWinRate < 50 ? 1 : 0;
  const float multiplier = GameConstants::GetFloat(kMultipliers[band]);
  const int points = bubblesRemoved * GameConstants::GetInt(Keys::BubblesRemovedScoreMultiplier) +
                     itemsCollected * GameConstants::GetInt(Keys::ItemRescueScoreMultiplier) +
                     shotsLeft * GameConstants::GetInt(Keys::BubblesRemainingScoreMultiplier);
  return {
      .scoreMultiplier = multiplier,
      .totalScore = static_cast<int>(std::ceil(multiplier * static_cast<float>(points))),
      .levelBerryBonus = GameConstants::GetInt(kBonuses[band]),
      .shotsRemainingBerryBonus = shotsLeft * GameConstants::GetInt(Keys::BubbleBonusWumpleberryMultiplier)};
}

}  // namespace game
