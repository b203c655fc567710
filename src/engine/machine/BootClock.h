#pragma once

#include <functional>
#include <string>

#include "engine/machine/DateTime.h"

namespace engine {

// Nobody can set this clock. It goes on while the machine sleeps, and begins anew with each start of it.
struct BootClock {
  static BootClock Read();

  // Another for each start of the machine; empty where that can't be told.
  std::string boot;
  TimeSpan passed;
};

// Puts another in place of the machine's, for a test. An empty function brings that back.
void SetBootClock(std::function<BootClock()> clock);

}  // namespace engine
