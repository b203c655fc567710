#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/data/Bytes.h"

namespace game {

// Texts in the gzip format.
class StringCompression {
 public:
  static engine::Bytes Zip(std::string_view str);
  // Nothing, and an error in the log, for damaged data.
  static std::optional<std::string> Unzip(engine::ByteView buffer);
};

}  // namespace game
