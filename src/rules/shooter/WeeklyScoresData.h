#pragma once

#include <vector>

#include "engine/resources/Asset.h"

namespace game {

struct FlatLevelData;

// What a won level earns on the weekly leaderboard.
class WeeklyScoresData : public engine::DataAsset {
 public:
  struct LevelStats {
    int level = 0;  // The highest level of the players that the row is for.
    int score = 0;

    void Fields(engine::Fields& f);
  };

  std::vector<LevelStats> levelStats;

  int GetScoreForPlayer(int playerLevel, const FlatLevelData& levelData) const;

  void Fields(engine::Fields& f) override;
};

}  // namespace game
