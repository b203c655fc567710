#include "ui/motion/Rotate.h"

namespace game {

// Turns like a wheel, at an easy pace.
class Rotate2 : public Rotate {
 public:
  Rotate2() { SetDegreesPerSecond(100); }
};
ENGINE_COMPONENT(Rotate2);

}  // namespace game
