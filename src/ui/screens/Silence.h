#pragma once

#include <functional>

#include "engine/routines/Routine.h"
#include "engine/routines/Task.h"

namespace game {

// For a list that stays blank while a server neither answers nor refuses: tells of it after a few seconds,
// unless the reading has ended by then. The answer may still come.
inline engine::Routine TellOfSilence(engine::Task<> reading, std::function<void()> tell) {
  constexpr double kLongestBlank = 4;
  co_await engine::RealSeconds(kLongestBlank);
  if (!reading.IsDone()) tell();
}

}  // namespace game
