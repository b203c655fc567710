#include "BubbleShooterFramework/aiming/MouseInput.h"

#include "engine/device/Input.h"
#include "engine/render/Camera.h"

namespace shooter {

using engine::Input;

MouseInput MouseInput::GetMouse() {
  MouseInput mouse;
  mouse.touchCount = static_cast<int>(Input::Touches().size());
  const engine::Camera* camera = engine::Camera::Main();
  if (!camera) return mouse;
  if (Input::HasMouse()) {
    mouse.mouseInWorldSpace = camera->ScreenToWorld(Input::MousePosition());
    mouse.mouseDown = Input::IsHeld();
    mouse.mouseUp = Input::WasReleased();
  } else if (mouse.touchCount > 0) {
    const engine::Touch& first = Input::Touches().front();
    mouse.mouseInWorldSpace = camera->ScreenToWorld(first.position);
    mouse.mouseDown = first.IsDown();
    mouse.mouseUp = first.phase == engine::TouchPhase::Ended;
  }
  return mouse;
}

}  // namespace shooter
