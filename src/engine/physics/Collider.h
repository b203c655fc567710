/*
 * Gives an object a circle or a box for physics queries to find: enabling adds it to the queried
 * colliders, disabling takes it away, and a changed field makes the shapes be worked out again.
 */
#pragma once

#include "engine/objects/Component.h"

namespace engine {

// A shape that casts can hit while it is enabled. Nothing collides by itself.
class Collider : public Component {
 public:
  Vec2 Offset() const { return offset_; }

  void Fields(engine::Fields& f) override;
  void OnFieldsChanged() override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  // Setters must go through here; a value written directly would leave queries with the old shape.
  template <class T>
  void Change(T& value, T to) {
    value = to;
    OnFieldsChanged();
  }

 private:
  Vec2 offset_;
};

class CircleCollider : public Collider {
 public:
  float Radius() const { return radius_; }
  void SetRadius(float radius) { Change(radius_, radius); }
  void Fields(engine::Fields& f) override;

 private:
  float radius_ = 0.5f;
};

class BoxCollider : public Collider {
 public:
  Vec2 Size() const { return size_; }
  void SetSize(Vec2 size) { Change(size_, size); }
  void Fields(engine::Fields& f) override;

 private:
  Vec2 size_{1, 1};
};

}  // namespace engine
