#pragma once

#include "engine/base/Math.h"
#include "engine/device/Input.h"

namespace game {

// What the level editor's parts ask of keyboard and mouse. While a popup lies over the editor, such as the
// debug console, its keys are for that.
struct InputHelper {
  static bool WasPressed(engine::Key key);
  static bool IsHeld(engine::Key key);
  // The left key or the right one is held.
  static bool Ctrl();
  static bool Shift();
  // What the main camera sees under the mouse.
  static engine::Vec2 MouseWorldPoint();
};

}  // namespace game
