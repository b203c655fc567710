/*
 * Turns a level's name or path into parsed level data, and writes levels back to disk. The lookups
 * by name settle the ending first and then pass on a path, so that each read ends in
 * FlatBuffersLoader, whose null reaches the caller unchanged.
 */
#include "level/data/LevelLoader.h"

#include "content/downloads/DownloadManager.h"
#include "engine/machine/Files.h"
#include "engine/resources/Asset.h"
#include "level/data/FlatBuffersLoader.h"

namespace game {
namespace {

// Levels are also asked for by the name of a text that they once came as.
std::string CorrectFileExtension(std::string filename) {
  // Each ending is taken off once, ".txt" first: "level_12", "level_12.txt" and
  // "level_12.bytes.txt" all become "level_12.bytes", but "level_12.txt.bytes" keeps its ".txt".
  for (std::string_view ending : {".txt", FlatBuffersLoader::FileExtension})
    if (filename.ends_with(ending)) filename.erase(filename.size() - ending.size());
  return filename + FlatBuffersLoader::FileExtension;
}

}  // namespace

LevelLoader::Level LevelLoader::TryLoadFromDownloadManager(const std::string& filename) {
  const DownloadManager* manager = DownloadManager::Instance();
  // An empty path stands for both no manager and no download.
  std::string path = manager ? manager->GetDownloadedFilePath(CorrectFileExtension(filename)) : "";
  return path.empty() ? nullptr : TryLoadFromAbsolutePath(path);
}

LevelLoader::Level LevelLoader::TryLoadFromResources(const std::string& filename) {
  return TryLoadFromResourcesPath("LevelData/" + filename);
}

LevelLoader::Level LevelLoader::TryLoadFromResourcesPath(const std::string& resourcesPath) {
  const std::string path = CorrectFileExtension(resourcesPath);
  std::string bytes;
  return engine::ReadResource(path, bytes) ? FlatBuffersLoader::TryLoad(bytes, path) : nullptr;
}

LevelLoader::Level LevelLoader::TryLoadFromAbsolutePath(const std::string& absolutePath) {
  auto bytes = engine::Files::ReadBytes(absolutePath);
  return bytes ? FlatBuffersLoader::TryLoad(*bytes, absolutePath) : nullptr;
}

bool LevelLoader::Save(const std::string& filePath, const FlatLevelData& level) {
  engine::Bytes bytes;
  // Nothing is written unless the whole level could be turned into bytes.
  return FlatBuffersLoader::TryToBytes(level, bytes) && engine::Files::Write(filePath, bytes);
}

}  // namespace game
