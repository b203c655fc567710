#pragma once

#include <cstdint>

#include "engine/base/Math.h"

namespace engine {

class GameObject;

// Where an object stands, relative to its parent and in the world. Rotations are in degrees,
// counter-clockwise.
class Transform {
 public:
  explicit Transform(GameObject& object) : object_(object) {}
  Transform(const Transform&) = delete;

  Vec3 LocalPosition() const { return position_; }
  void SetLocalPosition(Vec3 position);
  float LocalRotation() const { return rotation_; }
  void SetLocalRotation(float degrees);
  Vec2 LocalScale() const { return scale_; }
  void SetLocalScale(Vec2 scale);
  void SetLocalScale(float scale) { SetLocalScale({scale, scale}); }

  Vec3 Position() const;
  void SetPosition(Vec3 position);
  float Rotation() const;
  void SetRotation(float degrees);

  // From this object's own space to the world.
  const Affine& World() const;
  Vec3 ToWorld(Vec2 local) const { return {World().Apply(local), Position().z}; }
  Vec2 ToLocal(Vec2 world) const { return World().Inverse().Apply(world); }

  // Back to no offset, no rotation and a scale of one.
  void Reset();
  // Changes whenever the place in the world has changed since World was last asked for.
  std::uint32_t Version() const { return version_; }
  // Grows whenever any object has moved or changed its layer, for what keeps places of many objects at hand.
  static std::uint64_t Changes() { return changes_; }

 private:
  friend class GameObject;
  void Invalidate();
  void Update() const;
  const Transform* Parent() const;

  GameObject& object_;
  Vec3 position_;
  float rotation_ = 0;
  Vec2 scale_{1, 1};

  mutable Affine world_;
  mutable float worldZ_ = 0;
  mutable bool stale_ = true;
  std::uint32_t version_ = 0;
  static inline std::uint64_t changes_ = 0;
};

}  // namespace engine
