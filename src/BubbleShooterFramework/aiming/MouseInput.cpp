/*
 * Reads the mouse where there is one, whatever finger is asked for, and otherwise the touch with
 * that id.
 */
#include "BubbleShooterFramework/aiming/MouseInput.h"

#include <algorithm>

#include "engine/device/Input.h"
#include "engine/render/Camera.h"

namespace shooter {

using engine::Input;

MouseInput MouseInput::GetMouse(int finger) {
  const engine::Camera* camera = engine::Camera::Main();
  if (!camera) return {};
  if (Input::HasMouse())
    return {camera->ScreenToWorld(Input::MousePosition()), Input::WasReleased(), Input::IsHeld()};
  const auto touch = std::ranges::find(Input::Touches(), finger, &engine::Touch::id);
  // A finger that isn't among the touches is neither held nor let go.
  if (touch == Input::Touches().end()) return {};
  return {camera->ScreenToWorld(touch->position), touch->phase == engine::TouchPhase::Ended, touch->IsDown()};
}

}  // namespace shooter
