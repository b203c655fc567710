#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/Ref.h"

namespace shooter {
class BubbleShooter;
}

namespace game {

// From a hit until the player can shoot again.
struct Wait {
  double seconds = 0;
  // In seconds too: by each step of the turn, and by each kind of bubble that acted or burst meanwhile.
  std::map<std::string, double> spentOn;

  // ", Bubbles pop 0.8, DragonflyBubble 0.5"
  std::string Reasons() const;

  friend bool operator==(const Wait&, const Wait&) = default;
};

// Measures how long a level keeps its player waiting, and with what. The last shot has no wait.
class TurnClock {
 public:
  // Once a frame.
  void Note(const shooter::BubbleShooter& level);
  const std::vector<Wait>& Waits() const { return waits_; }

 private:
  std::vector<Wait> waits_;
  Wait current_;
  double begin_ = 0, last_ = 0;
  bool wasFlying_ = false, isWaiting_ = false;
};

}  // namespace game
