#pragma once

#include <string>

namespace shooter {
class IBubble;
}

namespace game {

// The player's part in a live event, which a level tells what happens. No event has a mission to count yet.
struct EventProgress {
  void BubblePopped(const shooter::IBubble&) {}
  void SuperActivated(const std::string& /*superType*/) {}
  void WinLevel(const std::string& /*superType*/) {}
};

}  // namespace game
