#pragma once

#include "engine/base/Event.h"

namespace shooter {
class BubbleShooter;
}

namespace game {

// Who puts a level's shooter into the scene.
class IInstaniateBubbleShooter {
 public:
  engine::Event<shooter::BubbleShooter*> BubbleShooterInstantiated;

 protected:
  ~IInstaniateBubbleShooter() = default;
};

}  // namespace game
