#pragma once

#include <memory>
#include <string>

#include "engine/data/Bytes.h"

namespace game {

struct FlatLevelData;

// Finds, reads and writes the levels of one file format. Answers null for a level that isn't there, and after
// an error in the log for one that can't be read.
class ILevelLoader {
 public:
  using Level = std::shared_ptr<FlatLevelData>;

  virtual ~ILevelLoader() = default;

  // By name, with or without the ending: "level_12".
  virtual Level TryLoadFromDownloadManager(const std::string& filename) const = 0;
  virtual Level TryLoadFromResources(const std::string& filename) const = 0;
  // By a path below the built-in resources.
  virtual Level TryLoadFromResourcesPath(const std::string& resourcesPath) const = 0;
  virtual Level TryLoadFromAbsolutePath(const std::string& absolutePath) const = 0;
  // The name is for the log.
  virtual Level TryLoad(engine::ByteView bytes, const std::string& name) const = 0;

  // False, an error and no bytes for a level that the format can't hold.
  virtual bool TryToBytes(const FlatLevelData& level, engine::Bytes& bytes) const = 0;
  // Replaces the whole file, or answers false and leaves it as it was.
  [[nodiscard]] virtual bool Save(const std::string& filePath, const FlatLevelData& level) const = 0;

  // Where levels stand in the project, for editing tools, and among the built-in resources.
  virtual std::string DataPath() const = 0;
  virtual std::string ResourcesPath() const = 0;
  // With its dot.
  virtual std::string FileExtension() const = 0;
};

// What all formats do alike: built-in resources and the endings of names.
class BaseLevelLoader : public ILevelLoader {
 public:
  Level TryLoadFromResources(const std::string& filename) const override;
  Level TryLoadFromResourcesPath(const std::string& resourcesPath) const final;
  // Levels are also asked for by the name of a text that they once came as.
  std::string CorrectFileExtension(std::string filename) const;
};

// A format that is still to be written: it knows its folders, and throws when asked to read or write.
class StubLevelLoader : public BaseLevelLoader {
 public:
  Level TryLoadFromDownloadManager(const std::string&) const override { Refuse(); }
  Level TryLoadFromAbsolutePath(const std::string&) const override { Refuse(); }
  Level TryLoad(engine::ByteView, const std::string&) const override { Refuse(); }
  bool TryToBytes(const FlatLevelData&, engine::Bytes&) const override { Refuse(); }
  bool Save(const std::string&, const FlatLevelData&) const override { Refuse(); }
  std::string DataPath() const override { return "/BubbleShooter/Resources/LevelData/"; }
  std::string ResourcesPath() const override { return "LevelData/"; }
  std::string FileExtension() const override { return ".bytes"; }

 private:
  [[noreturn]] static void Refuse();
};

}  // namespace game
