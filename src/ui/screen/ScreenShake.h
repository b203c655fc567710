#pragma once

#include <optional>

#include "engine/objects/Component.h"

namespace game {

// Shakes the camera on its object and leaves it where it stood, however the shake ends. Costs nothing while
// there is none.
class ScreenShake : public engine::Component {
 public:
  // Every camera that can; the delay is in game time. Shakes add up, to 1 at most.
  static void Screenshake(float intensity, float delay = 0);
  static void Stop();
  // From now on something else moves the main camera, and shakes go with it.
  static void dynamicCameraAdded();

  void AddScreenshake(float intensity);

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnLateUpdate() override;
  void OnDisable() override;

 private:
  struct Pose {
    engine::Vec3 position;
    float rotation = 0;
    float fieldOfView = 0;
  };

  engine::Routine AddLater(float intensity, float delay);
  Pose Present() const;
  void Apply(const Pose& pose);
  void FollowMoves();

  float _shakeScaler = 1;

  float intensity_ = 0;
  std::optional<Pose> initial_;  // Where it stands at rest, during a shake.
  engine::Vec3 shaken_;          // Where the last step has put it.
  bool initialPositionChanging_ = false;
};

}  // namespace game
