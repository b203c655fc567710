#pragma once

#include "content/tables/VEZResourceManager.h"
#include "engine/base/PerRun.h"

namespace game {

// The game's side of the engine vendor's game services.
struct XALSDK {
  VEZResourceManager ResourceManager;
};

class VEZManager {
 public:
  static VEZManager& Instance() {
    static engine::PerRun<VEZManager> manager;
    return *manager;
  }

  XALSDK SDK;
};

}  // namespace game
