#include "ui/motion/Rotate.h"

namespace game {

// Turns like a wheel, at an easy pace.
class Rotate2 : public Rotate {
 public:
  Rotate2() { SetDegreesPerSecond(100); }
};
ENGINE_COMPONENT(Rotate2);

// Spins like a coin on its edge, at the same pace.
class RotateY : public Rotate2 {
 public:
  RotateY() { SetAxis(RotationAxis::Y); }
};
ENGINE_COMPONENT(RotateY);

}  // namespace game
