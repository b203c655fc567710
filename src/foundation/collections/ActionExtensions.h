#pragma once

#include <exception>
#include <type_traits>

#include "foundation/logging/LogIt.h"

namespace game {

// Raises an event, or calls a function, whose failure must not stop the caller: it goes to the log instead.
template <class Action, class... Args>
void Dispatch(const Action& actionToDispatch, const Args&... args) {
  if constexpr (std::is_constructible_v<bool, const Action&>) {
    if (!actionToDispatch) {
      // Call-backs that hand over one thing are optional.
      if (sizeof...(args) != 1) LogIt::Error("ActionExtensions", "null actionToDispatch");
      return;
    }
  }
  try {
    actionToDispatch(args...);
  } catch (const std::exception& error) {
    LogIt::Error("ActionExtensions", "Received " + Describe(error));
  }
}

}  // namespace game
