/*
 * Fits the camera's viewport to targetaspect, and again after each change of the screen's size.
 */
#include "ui/screen/ForceAspectRatio.h"

#include "engine/canvas/Screen.h"
#include "engine/objects/GameObject.h"
#include "engine/render/Camera.h"

namespace game {

ENGINE_COMPONENT(ForceAspectRatio);

void ForceAspectRatio::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("targetaspect", targetaspect);
}

void ForceAspectRatio::OnUpdate() {
  auto* camera = Object().Get<engine::Camera>();
  if (!camera || fitted_ == engine::Screen::Size()) return;
  fitted_ = engine::Screen::Size();
  // Above 1 the screen is too wide. A square one at 0.5625 gives about 1.78, so width 0.5625 and x
  // about 0.22, at full height.
  const float scale = fitted_.x / fitted_.y / targetaspect;
  const float width = std::min(1 / scale, 1.0f), height = std::min(scale, 1.0f);
  camera->viewport = {(1 - width) / 2, (1 - height) / 2, width, height};
}

}  // namespace game
