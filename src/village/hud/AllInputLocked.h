#pragma once

#include "BubbleShooterFramework/aiming/InputLocker.h"

namespace game {

// As long as it lives. Then everything is allowed.
struct AllInputLocked {
  AllInputLocked() { shooter::InputLocker::SetAllowedInputs(shooter::InputLocker::NONE); }
  AllInputLocked(const AllInputLocked&) = delete;
  ~AllInputLocked() { shooter::InputLocker::Reset(); }
};

}  // namespace game
