#pragma once

#include "engine/base/Math.h"

namespace game {

// What the level editor's parts ask of keyboard and mouse.
struct InputHelper {
  // The left key or the right one is held.
  static bool Ctrl();
  static bool Shift();
  // What the main camera sees under the mouse.
  static engine::Vec2 MouseWorldPoint();
};

}  // namespace game
