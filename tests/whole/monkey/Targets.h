#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace game {

// A widget that a finger can reach now.
struct Target {
  // From the outermost object on: "/Popups/PausePopup(Clone)/Frame/Quit".
  std::string path;
  engine::Vec2 place;
};

// In the order of their paths.
std::vector<Target> TargetsOnScreen();

}  // namespace game
