#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/base/Math.h"
#include "engine/objects/Component.h"

namespace engine {
class AudioClip;
class Button;
}  // namespace engine

namespace game {

// Marks the player as a tester when one stroke draws many circles.
class CircleGestureDetector : public engine::Component {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void OnUpdate() override;

 private:
  bool isGestureDone();
  std::optional<engine::Vec2> SampleTouch();
  std::optional<engine::Vec2> SampleMouse();
  // Whether the points close a circle. A sharp turn among them begins the gesture anew.
  bool IsCircle();
  void BeginAnew();
  engine::Routine PlaySoundEffectSequence();

  std::shared_ptr<engine::AudioClip> m_cheatActiveClip;
  int numOfCircleToActivate = 15;
  std::vector<engine::Vec2> gestureDetector;  // Of the circle that is being drawn.
  int gestureCount = 0;
  bool isProcessed = false;
};

// The same by a button, which is locked for who is a tester already.
class DebugFlagTestUser : public engine::Component {
 public:
  void OnButtonPressed();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnEnable() override { StartRoutine(WaitForDataInitCoroutine()); }

 private:
  engine::Routine WaitForDataInitCoroutine();

  engine::Ref<engine::Button> m_flagUserTester;
};

}  // namespace game
