#pragma once

namespace game {

// Which levels are missions. There is no table of them yet.
class LevelMetaDatabase {
 public:
  static bool IsMissionLevel(int levelIndex) { return levelIndex < 1; }
};

}  // namespace game
