#pragma once

#include <string_view>
#include <vector>

namespace engine {
class Fields;
}

namespace game {

struct LevelMetaData {
  int levelIndex = 0;
  bool isMissionLevel = false;

  void Fields(engine::Fields& f);
};

// Which levels of the main map are missions.
class LevelMetaDatabase {
 public:
  // At start-up, from "LevelData/LevelMetaData".
  static void Initialize();
  static void InitializeFrom(std::string_view json);

  // The first level is one, and so is the one before it.
  static bool IsMissionLevel(int levelIndex);
  // By index; null without the resource.
  static const std::vector<LevelMetaData>* GetAllLevelMetaData();
};

}  // namespace game
