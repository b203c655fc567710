#pragma once

namespace game {

// The event in which the player opens one box after another.
class ChooseOneEventManager {
 public:
  static bool IsEventActiveAndEnable() { return false; }
  // The player is in the middle of a run.
  static bool IsRunActive() { return false; }
};

}  // namespace game
