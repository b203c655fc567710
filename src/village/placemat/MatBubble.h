#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

namespace game {

// What a villager holds up above its head. It moves aside where it would cover a button of the hub, or what
// another one holds up.
class MatBubble : public engine::Component {
 public:
  // Moves toward a free place as near as there is one, and tells which. What is taken is in pixels.
  engine::Rect MakeRoom(const std::vector<engine::Rect>& taken);

 protected:
  void OnCreate() override;
  void OnEnable() override { hasJustCome_ = true; }

 private:
  void Approach(engine::Vec2 aside);

  engine::Vec2 home_;
  engine::Vec2 goal_;  // From there, in widths of the bubble.
  bool hasJustCome_ = true;
};

}  // namespace game
