#include "engine/objects/Time.h"

#include <algorithm>

namespace engine {

void Time::Advance(float seconds) {
  // A long stop (a breakpoint, a phone call) must not throw things across the screen.
  constexpr float kLongestFrame = 1.0f / 3;
  realDelta_ = seconds;
  real_ += seconds;
  delta_ = std::min(seconds, kLongestFrame) * scale_;
  now_ += delta_;
  ++frame_;
}

void Time::Reset() {
  now_ = real_ = 0;
  delta_ = realDelta_ = behind_ = 0;
  scale_ = 1;
  frame_ = 0;
}

}  // namespace engine
