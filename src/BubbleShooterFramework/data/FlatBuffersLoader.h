/*
 * Declares the loader for FlatBuffers level files. It supplies the reading and writing that
 * BaseLevelLoader leaves open; lookup among the resources comes from that base and ends in TryLoad
 * here.
 */
#pragma once

#include "BubbleShooterFramework/data/ILevelLoader.h"

namespace game {

// The form of level files: LevelData.fbs.
class FlatBuffersLoader : public BaseLevelLoader {
 public:
  static constexpr const char* kFileExtension = ".bytes";

  Level TryLoadFromDownloadManager(const std::string& filename) const override;
  Level TryLoadFromAbsolutePath(const std::string& absolutePath) const override;
  // The default name applies to calls through this class; through ILevelLoader a name must be
  // given.
  Level TryLoad(engine::ByteView bytes, const std::string& name = "The level") const override;
  bool TryToBytes(const FlatLevelData& level, engine::Bytes& bytes) const override;
  [[nodiscard]] bool Save(const std::string& filePath, const FlatLevelData& level) const override;
  std::string DataPath() const override { return "/Vuvaved/Resources/LevelData/"; }
  std::string ResourcesPath() const override { return "LevelData/"; }
  std::string FileExtension() const override { return kFileExtension; }
};

}  // namespace game
