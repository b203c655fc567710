#pragma once

#include <stdlib.h>

#include <filesystem>
#include <string>

#include "engine/machine/Files.h"
#include "engine/machine/Preferences.h"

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
    // Something of the run may still be writing there in the background.
    std::error_code ignored;
    std::filesystem::remove_all(path_, ignored);
  }

  std::string Path(const std::string& name) const { return path_ + "/" + name; }

 private:
  std::string path_;
};

}  // namespace engine
