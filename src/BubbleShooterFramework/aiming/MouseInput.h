#pragma once

#include "engine/base/Math.h"

namespace shooter {

// The mouse, or a finger, as the board sees it. Without a main camera nothing is pointed at.
struct MouseInput {
  engine::Vec2 mouseInWorldSpace;
  bool mouseUp = false;    // Let go in this frame.
  bool mouseDown = false;  // Held.

  static MouseInput GetMouse(int finger = 0);
  static bool GetMouseDown() { return GetMouse().mouseDown; }
  static bool GetMouseUp() { return GetMouse().mouseUp; }
};

}  // namespace shooter
