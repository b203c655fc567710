#pragma once

#include "engine/objects/Component.h"

namespace engine {

// A shape that casts can hit while it is enabled. Nothing collides by itself.
class Collider : public Component {
 public:
  Vec2 offset;

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
};

class CircleCollider : public Collider {
 public:
  float radius = 0.5f;
  void Fields(engine::Fields& f) override;
};

class BoxCollider : public Collider {
 public:
  Vec2 size{1, 1};
  void Fields(engine::Fields& f) override;
};

}  // namespace engine
