#pragma once

#ifdef SANITIZED
#include <sanitizer/lsan_interface.h>
#endif

namespace engine {

// While one lives, no memory counts as leaked: graphics drivers keep what they allocate.
struct DriverMemory {
  DriverMemory() {}
#ifdef SANITIZED
  __lsan::ScopedDisabler disabler;
#endif
};

}  // namespace engine
