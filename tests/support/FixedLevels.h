#pragma once

#include <stdexcept>
#include <string>
#include <vector>

#include "BubbleShooterFramework/data/LevelFileWriter.h"
#include "engine/files/Files.h"
#include "engine/resources/Asset.h"
#include "tools/levels/LevelText.h"

// Tests and benchmarks play the levels of tests/support/levels, which stay as they are whatever designers do:
// 0 to 20 and no further, all of them short pop levels, and two endless ones of each difficulty; each
// event level is level 1. Every test begins with them.
namespace game {

inline std::string FixedLevelsFolder() {
  return engine::Files::PathOf(engine::Files::Folder::Data, "../tests/support/levels");
}

// The path of its text.
inline std::string FixedLevel(int number) {
  return FixedLevelsFolder() + "/level_" + std::to_string(number) + ".txt";
}

inline void UseFixedLevels() {
  engine::AddResources(
      "LevelData", [folder = FixedLevelsFolder()](std::string_view path, std::string& bytes) {
        std::string file = folder + "/" + std::string(path.substr(0, path.rfind('.'))) + ".txt";
        if (path.starts_with("EventMap_")) file = FixedLevel(1);
        const auto text = engine::Files::ReadText(file);
        if (!text) return false;
        bytes = *text;
        if (path.ends_with(".txt")) return true;
        std::vector<std::string> problems;
        const auto level = ReadLevelText(*text, problems);
        if (!level) throw std::runtime_error(file + ": " + problems.front());
        const engine::Bytes made = LevelFileOf(*level);
        bytes.assign(made.begin(), made.end());
        return true;
      });
}

// Those that players get.
inline void UseRealLevels() {
  engine::AddResources("LevelData", nullptr);
}

}  // namespace game
