#pragma once

#include <functional>

#include "engine/base/Event.h"

namespace game {

// Whoever finds the network missing says so here; the scene shows the popup and calls back once it is closed.
class NetworkServiceErrorHandler {
 public:
  using Callback = std::function<void()>;

  static inline engine::Event<const Callback&> GenericNoInternetEvent;
  static void CallGenericNoInternetEvent(const Callback& onPopupClosedCallback = {}) {
    GenericNoInternetEvent(onPopupClosedCallback);
  }
};

}  // namespace game
