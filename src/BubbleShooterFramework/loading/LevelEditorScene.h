#pragma once

#include "engine/objects/World.h"

namespace game {

// Bubbles keep still there, and show the designer more than the player sees.
inline bool IsInLevelEditor() {
  return engine::World::Instance().ActiveSceneName() == "VuvavedLevelEditor";
}

}  // namespace game
