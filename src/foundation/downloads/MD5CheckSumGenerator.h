#pragma once

#include <string>

#include "engine/data/Bytes.h"

namespace game {

// Checksums of content files, as the tools that publish them write them.
class MD5CheckSumGenerator {
 public:
  static std::string Create(engine::ByteView content);
  // For a file that cannot be read, an error in the log and the checksum of "Error has occured.".
  static std::string CreateFromFile(const std::string& path);
};

}  // namespace game
