#pragma once

#include <string_view>

namespace game {

// Makes what lives for the whole run.
class ServiceInitializer {
 public:
  // Once, before the first scene. Nothing here waits: what servers have to say comes while the game is open
  // already, and it plays without them.
  static void Initialize(std::string_view firstScene);
};

}  // namespace game
