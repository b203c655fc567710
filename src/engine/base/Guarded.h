#pragma once

#include <exception>
#include <string>

#include "engine/base/Log.h"

namespace engine {

// One broken part must not take the frame with it: what the work throws goes to the log, after what `who`
// answers.
template <class Who, class Work>
bool Guarded(Who&& who, Work&& work) {
  try {
    work();
    return true;
  } catch (const std::exception& error) {
    Log::Error(std::string(who()) + ": " + error.what());
    return false;
  }
}

}  // namespace engine
