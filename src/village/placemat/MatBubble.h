#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

namespace game {

// What a villager holds up above its head. It moves aside where it would cover a button of the hub, or what
// another one holds up.
class MatBubble : public engine::Component {
 public:
  // Moves toward a free place as near as there is one, and tells which. What is taken is in pixels; the lift, by
  // which its villager's head is higher than when it stands, in the canvas's.
  engine::Rect MakeRoom(const std::vector<engine::Rect>& taken, float lift);

 protected:
  void OnCreate() override;
  void OnEnable() override { hasJustCome_ = true; }

 private:
  void Approach(engine::Vec2 home, engine::Vec2 aside);

  engine::Vec2 home_;
  engine::Vec2 goal_;  // From there, in widths of the bubble.
  bool hasJustCome_ = true;
};

}  // namespace game
