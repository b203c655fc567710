/*
 * Works out world places from local ones, only when asked. Setters store local values and mark the
 * tree below as stale; Position and World call Update, which first refreshes stale parents and
 * then this transform.
 */
#include "engine/objects/Transform.h"

#include "engine/objects/GameObject.h"

namespace engine {

void Transform::SetLocalPosition(Vec3 position) {
  if (position == position_) return;
  position_ = position;
  Invalidate();
}

void Transform::SetLocalRotation(float degrees) {
  if (degrees == rotation_) return;
  rotation_ = degrees;
  Invalidate();
}

void Transform::SetLocalScale(Vec2 scale) {
  if (scale == scale_) return;
  scale_ = scale;
  Invalidate();
}

Vec3 Transform::Position() const {
  Update();
  return {world_.x, world_.y, worldZ_};
}

void Transform::SetPosition(Vec3 position) {
  const Transform* parent = Parent();
  if (!parent) return SetLocalPosition(position);
  // Depth is a plain offset, without scale: 5 below a parent at 3 is stored as 2.
  SetLocalPosition({parent->ToLocal(position), position.z - parent->Position().z});
}

// Adds up degrees without wrapping, so 270 below 180 gives 450.
float Transform::Rotation() const {
  const Transform* parent = Parent();
  return parent ? parent->Rotation() + rotation_ : rotation_;
}

void Transform::SetRotation(float degrees) {
  const Transform* parent = Parent();
  SetLocalRotation(parent ? degrees - parent->Rotation() : degrees);
}

const Affine& Transform::World() const {
  Update();
  return world_;
}

void Transform::Reset() {
  position_ = {};
  rotation_ = 0;
  scale_ = {1, 1};
  Invalidate();
}

void Transform::Invalidate() {
  // Below a stale transform everything is stale already.
  if (stale_) return;
  stale_ = true;
  // Counts only the step from fresh to stale: two moves with no read between them count once.
  ++version_;
  ++changes_;
  for (GameObject* child : object_.Children()) child->transform.Invalidate();
}

void Transform::Update() const {
  if (!stale_) return;
  stale_ = false;
  Affine local = Affine::Of(position_, rotation_, scale_);
  const Transform* parent = Parent();
  // Refreshing the parent first keeps the rule that Invalidate relies on: nothing fresh stands
  // below something stale. It also makes the parent's worldZ_ current for the next line.
  world_ = parent ? parent->World() * local : local;
  worldZ_ = parent ? parent->worldZ_ + position_.z : position_.z;
}

const Transform* Transform::Parent() const {
  return object_.Parent() ? &object_.Parent()->transform : nullptr;
}

}  // namespace engine
