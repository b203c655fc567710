#include "engine/canvas/Pointers.h"
#include "engine/objects/Time.h"
#include "foundation/logging/LogIt.h"

namespace game {

// Tells the log of clicks, to find out who gets them.
class PointerClickDetector : public engine::Component, public engine::PointerClickHandler {
 public:
  void OnPointerClick(const engine::PointerEvent&) override {
    LogIt::Log(std::to_string(engine::Time::Frame()) + " PointerClickDetector.OnPointerClick is running");
  }
};
ENGINE_COMPONENT(PointerClickDetector);

}  // namespace game
