#pragma once

#include <vector>

#include "engine/objects/Transform.h"

namespace game {

// Between an object's own space and the world, as if neither it nor a parent had a scale.
inline engine::Affine UnscaledWorld(const engine::Transform& transform) {
  return engine::Affine::Of(transform.Position(), transform.Rotation(), {1, 1});
}
inline engine::Vec2 TransformPointUnscaled(const engine::Transform& transform, engine::Vec2 position) {
  return UnscaledWorld(transform).Apply(position);
}
inline engine::Vec2 InverseTransformPointUnscaled(const engine::Transform& transform, engine::Vec2 position) {
  return UnscaledWorld(transform).Inverse().Apply(position);
}

// The object and all below it, switched off or not: each before its children, and those in their order.
std::vector<engine::GameObject*> GetTransformsInSortOrder(engine::GameObject* root);

}  // namespace game
