#pragma once

#include <cstdint>
#include <limits>
#include <span>

#include "engine/base/Math.h"

namespace engine {

class GameObject;

// Which object layers a query looks at: Layers(8, 11).
using LayerMask = std::uint32_t;
inline constexpr LayerMask kAllLayers = ~LayerMask{0};
template <class... Numbers>
constexpr LayerMask Layers(Numbers... numbers) {
  return ((LayerMask{1} << numbers) | ... | 0u);
}

struct CastHit {
  GameObject* object = nullptr;
  float distance = 0;
  Vec2 center;  // Of the moving circle, at contact.
};

inline constexpr float kEndless = std::numeric_limits<float>::infinity();

// Exact queries among the enabled colliders. Each fills the caller's buffer, allocates nothing, and answers
// how many it found.
class Physics {
 public:
  // Twice that of the earth: a bubble is a unit wide, and should fall like glass and not like a balloon.
  static constexpr Vec2 kGravity{0, -20};

  // What a moving circle meets, the nearest first; a collider in which it starts is met at distance 0. A
  // buffer too small for all keeps the nearest.
  static int CircleCast(Vec2 from, float radius, Vec2 direction, float distance, LayerMask layers,
                        std::span<CastHit> hits);
  static int OverlapCircle(Vec2 center, float radius, LayerMask layers, std::span<GameObject*> found);
  static int CollidersAt(Vec2 point, LayerMask layers, std::span<GameObject*> found) {
    return OverlapCircle(point, 0, layers, found);
  }
};

}  // namespace engine
