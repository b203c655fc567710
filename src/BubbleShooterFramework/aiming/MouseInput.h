#pragma once

#include "engine/base/Math.h"

namespace shooter {

// The mouse, or the finger that aims, as the board sees it. Without a main camera nothing is pointed at.
struct MouseInput {
  engine::Vec2 mouseInWorldSpace;
  bool mouseUp = false;    // Let go in this frame.
  bool mouseDown = false;  // Held.
  int finger = -1;         // The touch's id; none for the mouse.

  static MouseInput GetMouse();
  static bool GetMouseDown() { return GetMouse().mouseDown; }
  static bool GetMouseUp() { return GetMouse().mouseUp; }
};

}  // namespace shooter
