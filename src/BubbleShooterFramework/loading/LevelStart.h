#pragma once

#include <memory>
#include <string>

namespace game {
struct FlatLevelData;
using ILevelData = FlatLevelData;
}  // namespace game

namespace shooter {

// What the gameplay scene is to play, and as what. A level of the main map is none of the other kinds.
// BaseGameInitializer takes it up.
struct LevelStart {
  // -1 for a new player's first level.
  int levelIndex = 0;
  bool isEndless = false;
  bool isOnEventMap = false;
  // Plays with this super in place of the level's own.
  std::string superType;
  // Played in place of the one with the index, and only once.
  std::shared_ptr<game::ILevelData> gymLevel;
  // A level file that is only tried out: nothing is booked.
  std::string testFile;
};

}  // namespace shooter
