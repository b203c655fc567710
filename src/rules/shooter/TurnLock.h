#pragma once

#include <string>

#include "engine/base/Ref.h"

namespace shooter {
class IBubble;
}

namespace game {

class WumpleBoard;

// Holds up the turn for a bubble that acts by itself. Kept in a routine of that bubble, it goes however the
// routine ends.
class TurnLock {
 public:
  explicit TurnLock(const shooter::IBubble& bubble);
  TurnLock(const TurnLock&) = delete;
  ~TurnLock();

 private:
  engine::Ref<WumpleBoard> board_;
  std::string key_;
};

}  // namespace game
