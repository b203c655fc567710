#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

namespace game {

// What a villager holds up above its head. It moves aside where it would cover a button of the hub, or what
// another one holds up.
class MatBubble : public engine::Component {
 public:
  // For all that are shown. What is taken already is in pixels.
  static void MakeRoom(const std::vector<MatBubble*>& bubbles, std::vector<engine::Rect> taken);

 protected:
  void OnCreate() override;
  void OnEnable() override { hasJustCome_ = true; }

 private:
  // Where it stands from now on, or will in a moment.
  engine::Rect FindRoom(const std::vector<engine::Rect>& taken);
  void Approach(engine::Vec2 aside);

  engine::Vec2 home_;
  engine::Vec2 goal_;  // From there, in widths of the bubble.
  bool hasJustCome_ = true;
};

}  // namespace game
