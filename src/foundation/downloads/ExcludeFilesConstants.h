#pragma once

#include <string>
#include <unordered_set>

namespace game {

// Files that the game never takes, though the content server may offer them.
class ExcludeFilesConstants {
 public:
  static const std::unordered_set<std::string>& excludedFiles();
};

}  // namespace game
