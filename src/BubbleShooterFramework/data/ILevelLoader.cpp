/*
 * Finds levels among the built-in resources, gives names the ending of the format, and hands the
 * bytes to the format's own TryLoad. A missing resource gives null without a log entry from here.
 */
#include "BubbleShooterFramework/data/ILevelLoader.h"

#include <stdexcept>

#include "engine/resources/Asset.h"

namespace game {

ILevelLoader::Level BaseLevelLoader::TryLoadFromResources(const std::string& filename) const {
  return TryLoadFromResourcesPath(ResourcesPath() + filename);
}

ILevelLoader::Level BaseLevelLoader::TryLoadFromResourcesPath(const std::string& resourcesPath) const {
  const std::string path = CorrectFileExtension(resourcesPath);
  std::string bytes;
  return engine::ReadResource(path, bytes) ? TryLoad(bytes, path) : nullptr;
}

// With the ending ".bytes", "level_12", "level_12.txt" and "level_12.bytes" all become
// "level_12.bytes".
std::string BaseLevelLoader::CorrectFileExtension(std::string filename) const {
  for (std::string_view ending : {".txt", ".bytes"})
    if (filename.ends_with(ending)) filename.erase(filename.size() - ending.size());
  return filename + FileExtension();
}

void StubLevelLoader::Refuse() {
  throw std::logic_error("This level format is not implemented");
}

}  // namespace game
