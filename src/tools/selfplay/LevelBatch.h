#pragma once

#include <functional>
#include <string>
#include <vector>

#include "tools/generator/Campaign.h"

namespace game {

// A level's text, and what the level is to be.
struct PlannedLevel {
  std::string file;
  generator::LevelPlan plan;
};

// Levels as generator::PlansOf names them, in the folder of all levels; or one text by its path, whose name
// tells its number. Throws std::runtime_error for anything else.
std::vector<PlannedLevel> FindLevels(const std::string& levels, const std::string& folder);

// How many games tell how often it is won. Everybody plays those made by hand, so they are measured best.
int GamesFor(const generator::LevelPlan& plan);

// Does the work for each level, on every core, and shows how far it is. What the work returns is taken in
// this process. Tells of the levels whose work has thrown, crashed or hung, and answers how many they are.
int ForEachLevel(const std::vector<PlannedLevel>& levels,
                 const std::function<std::string(const PlannedLevel&)>& work,
                 const std::function<void(const PlannedLevel&, const std::string&)>& take);

}  // namespace game
