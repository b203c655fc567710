#pragma once

#include "engine/canvas/Screen.h"

namespace game {

class ByModelUtility {
 public:
  // A screen so tall that the board has to stand lower.
  static bool IsDeviceNeedsAdjustment() {
    engine::Vec2 screen = engine::Screen::Size();
    return screen.y / screen.x >= 1.8f;
  }
};

}  // namespace game
