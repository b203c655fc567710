#pragma once

#include <vector>

#include "BubbleShooterFramework/data/ILevelLoader.h"

namespace game {

// The front of all level formats: asks one after the other until one can. What a format throws goes to the
// log, and the next one is asked.
class LevelLoader : public BaseLevelLoader {
 public:
  using Implementations = std::vector<std::shared_ptr<const ILevelLoader>>;

  // With the game's own format.
  static const LevelLoader& Instance();
  explicit LevelLoader(Implementations implementations) : implementations_(std::move(implementations)) {}

  Level TryLoadFromDownloadManager(const std::string& filename) const override;
  Level TryLoadFromResources(const std::string& filename) const override;
  Level TryLoadFromAbsolutePath(const std::string& absolutePath) const override;
  Level TryLoad(engine::ByteView bytes, const std::string& name) const override;
  bool TryToBytes(const FlatLevelData& level, engine::Bytes& bytes) const override;
  [[nodiscard]] bool Save(const std::string& filePath, const FlatLevelData& level) const override;
  std::string DataPath() const override { return OfFirst(&ILevelLoader::DataPath); }
  std::string ResourcesPath() const override { return OfFirst(&ILevelLoader::ResourcesPath); }
  std::string FileExtension() const override { return OfFirst(&ILevelLoader::FileExtension); }

 private:
  template <class Ask>
  auto FirstAnswer(const char* failure, Ask ask) const;
  std::string OfFirst(std::string (ILevelLoader::*property)() const) const;

  Implementations implementations_;
};

}  // namespace game
