#pragma once

#include "engine/objects/Component.h"

namespace game {

// Shakes the camera on its object. Costs nothing while there is no shake.
class ScreenShake : public engine::Component {
 public:
  // Every camera that can; the delay is in game time. Shakes add up, to 1 at most.
  static void Screenshake(float intensity, float delay = 0);
  void AddScreenshake(float intensity);

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnLateUpdate() override;

 private:
  engine::Routine AddLater(float intensity, float delay);

  float shakeScaler = 1;

  float intensity_ = 0;
  engine::Vec3 initialPos_;
  float initialRotation_ = 0;
};

}  // namespace game
