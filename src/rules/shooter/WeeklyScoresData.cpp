/*
 * Finds the base score for a player's level in a table of level bands and adds fixed bonuses for a
 * boss level and a running challenge.
 */
#include "rules/shooter/WeeklyScoresData.h"

#include <algorithm>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/GameMode.h"
#include "events/challenges/ChallengeManager.h"

namespace game {

ENGINE_DATA_ASSET(WeeklyScoresData);

void WeeklyScoresData::LevelStats::Fields(engine::Fields& f) {
  f("level", level);
  f("score", score);
}

void WeeklyScoresData::Fields(engine::Fields& f) {
  f("levelStats", levelStats);
}

int WeeklyScoresData::GetScoreForPlayer(int playerLevel, const FlatLevelData& levelData) const {
  constexpr int kBossBonus = 3, kChallengeBonus = 12;
  // Takes the first row that reaches the player's level, so the rows must ascend: with rows for 10
  // and 20, level 11 gets the second. Beyond the last row the base is 0, but bonuses still count.
  const auto row =
      std::ranges::find_if(levelStats, [&](const LevelStats& stats) { return stats.level >= playerLevel; });
  int score = row == levelStats.end() ? 0 : row->score;
  if (IsBossGameMode(levelData.gameMode)) score += kBossBonus;
  if (ChallengeManager::challengeIsInProgress()) score += kChallengeBonus;
  return score;
}

}  // namespace game
