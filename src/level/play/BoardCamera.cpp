#include "level/play/BoardCamera.h"

#include <algorithm>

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
  camera->orthographicSize = height / 2;
  const engine::Vec3 place = GetTransform().LocalPosition();
  GetTransform().SetLocalPosition({place.x, (height - size.y) * rise, place.z});
}

}  // namespace game
