#pragma once

#include "foundation/constants/GameConstants.h"

namespace game {

// How far the main map goes.
class MaxPlayableLevel {
 public:
  // From this number on a level is the one that lies LevelOffset before it.
  static constexpr int MaxLevelToStartLoop = 4491;
  static constexpr int LevelOffset = 3000;

  // No location holds the player back yet.
  static int MaxLevelNumber() { return GameConstants::GetMaxLevel(); }
};

}  // namespace game
