#pragma once

namespace game {

// How far the main map goes.
class MaxPlayableLevel {
 public:
  // From this number on a level is the one that lies LevelOffset before it.
  static constexpr int MaxLevelToStartLoop = 4491;
  static constexpr int LevelOffset = 3000;
  static constexpr int FileNumberOf(int levelNumber) {
    return levelNumber >= MaxLevelToStartLoop ? levelNumber - LevelOffset : levelNumber;
  }

  static constexpr int MaxLevelNumberIncludedWithClient = 6000;
  static constexpr int LevelsUnlockedOnPublish = 5000;

  // What the game constants say, within those two.
  static int MaxLevelNumber();
};

}  // namespace game
