#pragma once

#include "engine/objects/Component.h"

namespace game {

// Keeps what the camera on its object sees at one ratio, with bars where the screen has another.
class ForceAspectRatio : public engine::Component {
 public:
  float targetaspect = 0.5625f;  // Width over height.

  void Fields(engine::Fields& f) override;

 protected:
  void OnUpdate() override;

 private:
  engine::Vec2 fitted_;
};

}  // namespace game
