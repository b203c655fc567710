#pragma once

#include "engine/objects/Component.h"

namespace game {

// The player's rank in the area challenge, on the tally. No popup has one yet.
class WinLevelAreaChallengeController : public engine::Component {
 public:
  void Init(bool /*forceInit*/) {}
  void Animate() {}
};

}  // namespace game
