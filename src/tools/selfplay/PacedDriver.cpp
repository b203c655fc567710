#include "tools/selfplay/PacedDriver.h"

#include "engine/objects/World.h"

namespace game {

void PacedDriver::WaitUntil(std::string_view what, const std::function<bool()>& condition, double seconds) {
  const double end = engine::Time::Real() + seconds;
  for (; !condition(); Frame())
    // The last second is the driver's, which knows how to tell what it has waited for in vain.
    if (engine::Time::Real() >= end) return driver_.WaitUntil(what, condition, 1);
}

// In short frames, so that no shot has landed before the finger is up.
void PacedDriver::TapAt(engine::Vec2 pixels) {
  driver_.Press(pixels);
  driver_.Frames();
  driver_.Release();
  driver_.Frames();
}

void PacedDriver::Frame() const {
  engine::World::Instance().Frame(frameSeconds_);
}

}  // namespace game
