#pragma once

#include <string_view>

#include "engine/base/Event.h"

namespace game {

// Makes what lives for the whole run.
class ServiceInitializer {
 public:
  // Once, before the first scene. Nothing here waits: what servers have to say comes while the game is open
  // already, and it plays without them.
  static void Initialize(std::string_view firstScene);

  // All services are there, and no scene yet.
  static inline engine::Event<> InitializedEvent;
};

}  // namespace game
