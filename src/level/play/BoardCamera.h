#pragma once

#include "engine/objects/Component.h"

namespace game {

// Keeps the whole width of the board in sight of the camera on its object, however narrow the screen is.
class BoardCamera : public engine::Component {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override { Fit(); }
  void OnUpdate() override { Fit(); }

 private:
  void Fit();

  engine::Vec2 size{12, 21};  // What has to be seen at least, in units.
  float rise = 0.3f;          // For each unit that a narrow screen shows beyond that: most of them lie above.
};

}  // namespace game
