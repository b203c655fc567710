#pragma once

#include <ctime>

namespace game {

// What this thread has had of a processor. Unlike the clock, it tells much the same on a busy machine.
inline double ProcessorSeconds() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

}  // namespace game
