#pragma once

#include "content/tables/VEZResourceManager.h"

namespace game {

// The game's side of the engine vendor's game services.
struct XALSDK {
  VEZResourceManager ResourceManager;
};

class VEZManager {
 public:
  static VEZManager& Instance() {
    static VEZManager manager;
    return manager;
  }

  XALSDK SDK;
};

}  // namespace game
