#pragma once

namespace game {

// The event in which the player opens one box after another.
class ChooseOneEventManager {
 public:
  static bool IsEventActiveAndEnable() { return false; }
};

}  // namespace game
