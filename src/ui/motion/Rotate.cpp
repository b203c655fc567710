/*
 * Turns an object a little each frame: around Z by its rotation, around X or Y by scaling one side
 * with the cosine of the angle.
 */
#include "ui/motion/Rotate.h"

#include "engine/objects/GameObject.h"
#include "engine/objects/Time.h"
#include "foundation/logging/LogIt.h"

namespace game {

ENGINE_COMPONENT(Rotate);

void Rotate::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_rotationAxis", m_rotationAxis);
  f("m_degreesPerSecond", m_degreesPerSecond);
}

void Rotate::OnCreate() {
  // Each frame scales from this one. Multiplying the current scale instead would leave it at 0
  // once the width had been 0.
  scale_ = GetTransform().LocalScale();
}

void Rotate::OnUpdate() {
  const float increment = m_degreesPerSecond * engine::Time::Delta();
  if (m_rotationAxis == RotationAxis::Z)
    return GetTransform().SetLocalRotation(GetTransform().LocalRotation() + increment);
  // Kept below a full turn so that the float stays precise. At 60 degrees the width is 0.5, at 180
  // it is -1, which mirrors the object.
  spun_ = std::fmod(spun_ + increment, 360.0f);
  const float width = std::cos(spun_ * engine::kDegrees);
  switch (m_rotationAxis) {
    case RotationAxis::Y:
      return GetTransform().SetLocalScale({scale_.x * width, scale_.y});
    case RotationAxis::X:
      return GetTransform().SetLocalScale({scale_.x, scale_.y * width});
    default:
      LogIt::Error(this, "Unrecognized RotationAxis " + engine::EnumName(m_rotationAxis));
  }
}

}  // namespace game
