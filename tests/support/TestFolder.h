#pragma once

#include <stdlib.h>

#include <filesystem>
#include <string>
#include <vector>

#include "engine/files/Files.h"
#include "engine/files/Preferences.h"

namespace engine {

// Gives a test empty persistent and cache folders, and no preferences. The developer's own folders stay out
// of reach afterwards too.
class TestFolder {
 public:
  TestFolder() {
    std::string name = std::filesystem::temp_directory_path() / "valley-test-XXXXXX";
    path_ = mkdtemp(name.data());
    Files::SetFolder(Files::Folder::Persistent, Path("persistent"));
    Files::SetFolder(Files::Folder::Cache, Path("cache"));
    Preferences::Reload();
  }
  ~TestFolder() {
    Preferences::Reload();
    left_.push_back(path_);
  }

  // Only when the run has ended: until then something may be writing there in the background. Earlier ones go
  // again, since a test without a folder of its own writes into the last one.
  static void RemoveLeftOnes() {
    // Waits for what such a test has saved.
    Preferences::Reload();
    std::error_code ignored;
    for (const std::string& path : left_) std::filesystem::remove_all(path, ignored);
  }

  std::string Path(const std::string& name) const { return path_ + "/" + name; }

 private:
  static inline std::vector<std::string> left_;
  std::string path_;
};

}  // namespace engine
