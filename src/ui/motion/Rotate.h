#pragma once

#include "engine/base/Enum.h"
#include "engine/objects/Component.h"

namespace game {

enum class RotationAxis { Z, Y, X };
ENGINE_ENUM(RotationAxis, Z, Y, X)

// Turns its object: like a wheel or, around one of the other axes, like a coin that spins.
class Rotate : public engine::Component {
 public:
  RotationAxis Axis() const { return m_rotationAxis; }
  void SetAxis(RotationAxis axis) { m_rotationAxis = axis; }
  float DegreesPerSecond() const { return m_degreesPerSecond; }
  void SetDegreesPerSecond(float degrees) { m_degreesPerSecond = degrees; }

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  RotationAxis m_rotationAxis = RotationAxis::Z;
  float m_degreesPerSecond = 360;
  // Seen from the front, a flat thing that spins gets narrow and wide again.
  engine::Vec2 scale_;
  float spun_ = 0;
};

}  // namespace game
