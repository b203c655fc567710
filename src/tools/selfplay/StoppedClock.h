#pragma once

#include "engine/data/DateTime.h"

namespace game {

// The clock decides what a level leaves to chance, so a game that is to be played again stops it.
class StoppedClock {
 public:
  explicit StoppedClock(int milliseconds) {
    engine::SetUtcClock([=] { return engine::DateTime::FromUnixMilliseconds(milliseconds); });
  }
  StoppedClock(const StoppedClock&) = delete;
  ~StoppedClock() { engine::SetUtcClock({}); }
};

}  // namespace game
