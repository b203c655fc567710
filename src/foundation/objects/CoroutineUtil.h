#pragma once

#include "engine/routines/Routine.h"

namespace game {

struct CoroutineUtil {
  // Whatever the game's own time does. Over at once for no time at all.
  static engine::Routine WaitForRealSeconds(double time) {
    if (time > 0) co_await engine::RealSeconds(time);
  }
};

}  // namespace game
