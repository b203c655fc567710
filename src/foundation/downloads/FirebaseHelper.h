#pragma once

#include <string>
#include <string_view>

#include "foundation/downloads/TocElement.h"

namespace game {

// Reads what the content server says that it has.
class FirebaseHelper {
 public:
  // The files of a manifest that the game may take, with their addresses below the given one. Throws
  // engine::JsonError or engine::DataError for a text that is no manifest.
  static TocResponse GetTocResponse(const std::string& url, std::string_view content);
};

}  // namespace game
