#pragma once

#include <memory>
#include <string>

namespace game {

struct FlatLevelData;

// Finds levels and reads them. Answers null for a level that isn't there, and after an error in the log for
// one that can't be read.
class LevelLoader {
 public:
  using Level = std::shared_ptr<FlatLevelData>;

  // By name, with or without the ending: "level_12".
  static Level TryLoadFromDownloadManager(const std::string& filename);
  static Level TryLoadFromResources(const std::string& filename);
  // By a path below the built-in resources.
  static Level TryLoadFromResourcesPath(const std::string& resourcesPath);
  static Level TryLoadFromAbsolutePath(const std::string& absolutePath);

  // Replaces the whole file, or answers false and leaves it as it was.
  [[nodiscard]] static bool Save(const std::string& filePath, const FlatLevelData& level);
};

}  // namespace game
