#pragma once

#include "engine/objects/Component.h"

namespace engine {

// Makes its object fall, fly and spin; it goes through everything.
class FallingBody : public Component {
 public:
  Vec2 velocity;
  float spin = 0;  // Degrees a second.

  // One push and one turn, as if they had acted for one fixed step on a ball of mass 1.
  void AddForce(Vec2 force);
  void AddTorque(float torque);

  void Fields(engine::Fields& f) override;

 protected:
  void OnUpdate() override;
};

}  // namespace engine
