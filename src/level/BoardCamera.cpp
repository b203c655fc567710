/*
 * Sizes an orthographic camera so that the area fits in both directions: 10 by 12 at aspect 0.5
 * gives 10.
 */
#include "level/BoardCamera.h"

#include <algorithm>

#include "engine/objects/GameObject.h"
#include "engine/render/Camera.h"

namespace game {

ENGINE_COMPONENT(BoardCamera);

void BoardCamera::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("size", size);
}

void BoardCamera::Fit() {
  if (auto* camera = Object().Get<engine::Camera>())
    camera->orthographicSize = std::max(size.y, size.x / camera->Aspect()) / 2;
}

}  // namespace game
