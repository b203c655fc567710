#include "BubbleShooterFramework/aiming/MouseInput.h"

#include <algorithm>

#include "engine/base/PerRun.h"
#include "engine/canvas/Screen.h"
#include "engine/device/Input.h"
#include "engine/render/Camera.h"

namespace shooter {

using engine::Input;

namespace {

struct AimingFinger {
  int id = -1;
  engine::Vec2 pressedAt;
  bool isDragged = false;
};
engine::PerRun<AimingFinger> aiming;

const engine::Touch* FindAimingTouch() {
  const auto found = std::ranges::find(Input::Touches(), aiming->id, &engine::Touch::id);
  return found == Input::Touches().end() ? nullptr : &*found;
}

// The finger put down last aims, unless another is being dragged over the screen: a thumb that rests at the
// edge, or a palm, neither aims nor shoots.
const engine::Touch* FollowAimingFinger() {
  constexpr float kTremble = 1.0f / 50;  // Of the screen's width.
  if (!FindAimingTouch()) *aiming = {};
  for (const engine::Touch& touch : Input::Touches())
    if (touch.phase == engine::TouchPhase::Began && !aiming->isDragged) *aiming = {touch.id, touch.position};
  const engine::Touch* finger = FindAimingTouch();
  if (finger)
    aiming->isDragged |= Distance(finger->position, aiming->pressedAt) > engine::Screen::Size().x * kTremble;
  return finger;
}

}  // namespace

MouseInput MouseInput::GetMouse() {
  MouseInput mouse;
  const engine::Camera* camera = engine::Camera::Main();
  if (!camera) return mouse;
  if (Input::HasMouse()) {
    mouse.mouseInWorldSpace = camera->ScreenToWorld(Input::MousePosition());
    mouse.mouseDown = Input::IsHeld();
    mouse.mouseUp = Input::WasReleased();
  } else if (const engine::Touch* finger = FollowAimingFinger()) {
    mouse.finger = finger->id;
    mouse.mouseInWorldSpace = camera->ScreenToWorld(finger->position);
    mouse.mouseDown = finger->IsDown();
    mouse.mouseUp = finger->phase == engine::TouchPhase::Ended;
  }
  return mouse;
}

}  // namespace shooter
