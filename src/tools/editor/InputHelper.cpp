#include "tools/editor/InputHelper.h"

#include "engine/machine/Input.h"
#include "engine/render/Camera.h"

namespace game {

using engine::Input;
using engine::Key;

bool InputHelper::Ctrl() {
  return Input::IsHeld(Key::LeftControl) || Input::IsHeld(Key::RightControl);
}

bool InputHelper::Shift() {
  return Input::IsHeld(Key::LeftShift) || Input::IsHeld(Key::RightShift);
}

engine::Vec2 InputHelper::MouseWorldPoint() {
  const engine::Camera* camera = engine::Camera::Main();
  return camera ? camera->ScreenToWorld(Input::MousePosition()) : engine::Vec2{};
}

}  // namespace game
