/*
 * Passes questions about keys on to the engine only while ArePopupsAtRest holds; Ctrl and Shift
 * obey this through IsHeld, but the mouse's position is given regardless.
 */
#include "tools/editor/InputHelper.h"

#include "engine/render/Camera.h"
#include "ui/popups/PopupWaits.h"

namespace game {

using engine::Input;
using engine::Key;

bool InputHelper::WasPressed(Key key) {
  return Input::WasPressed(key) && ArePopupsAtRest();
}

bool InputHelper::IsHeld(Key key) {
  return Input::IsHeld(key) && ArePopupsAtRest();
}

bool InputHelper::Ctrl() {
  return IsHeld(Key::LeftControl) || IsHeld(Key::RightControl);
}

bool InputHelper::Shift() {
  return IsHeld(Key::LeftShift) || IsHeld(Key::RightShift);
}

engine::Vec2 InputHelper::MouseWorldPoint() {
  const engine::Camera* camera = engine::Camera::Main();
  // Without a main camera the caller gets a default Vec2.
  return camera ? camera->ScreenToWorld(Input::MousePosition()) : engine::Vec2{};
}

}  // namespace game
