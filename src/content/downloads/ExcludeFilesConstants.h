#pragma once

#include <string>
#include <unordered_set>

namespace game {

// Files that the content server still offers to older versions of the game, and that this one never takes.
class ExcludeFilesConstants {
 public:
  static const std::unordered_set<std::string>& excludedFiles();
};

}  // namespace game
