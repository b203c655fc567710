/*
 * Points the engine's resource folder at a temporary one while the object lives, and back again
 * when it goes.
 */
#pragma once

#include "engine/files/Files.h"
#include "engine/resources/Asset.h"
#include "support/TestFolder.h"

namespace game {

// Gives a test a resource folder of its own.
class TestResources {
 public:
  TestResources() { engine::SetResourceFolder(folder_.Path("resources")); }
  ~TestResources() { engine::SetResourceFolder(before_); }

  void Write(const std::string& name, std::string_view text) {
    if (!engine::Files::Write(engine::ResourceFolder() + "/" + name, text))
      throw std::runtime_error("cannot write");
  }

 private:
  engine::TestFolder folder_;
  // Initialised before the constructor's body switches folders, so it still holds the earlier one.
  std::string before_ = engine::ResourceFolder();
};

}  // namespace game
