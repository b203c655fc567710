#include "level/play/BoardCamera.h"

#include <algorithm>

#include "engine/canvas/Screen.h"
#include "engine/objects/GameObject.h"
#include "engine/render/Camera.h"

namespace game {

ENGINE_COMPONENT(BoardCamera);

void BoardCamera::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("size", size);
  f("rise", rise);
}

void BoardCamera::Fit() {
  auto* camera = Object().Get<engine::Camera>();
  if (!camera) return;
  const float height = std::max(size.y, size.x / camera->Aspect());
  // A banner pushes the boosters up, so the same view is drawn smaller above it: they would hide the shots.
  const float covered = engine::Screen::SafeArea().y;
  const float below = covered > 0 ? height * covered / (engine::Screen::Size().y - covered) : 0;
  camera->orthographicSize = (height + below) / 2;
  const engine::Vec3 place = GetTransform().LocalPosition();
  GetTransform().SetLocalPosition({place.x, (height - size.y) * rise - below / 2, place.z});
}

}  // namespace game
