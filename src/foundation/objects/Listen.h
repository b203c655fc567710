#pragma once

#include <type_traits>

#include "engine/base/Event.h"

namespace game {

// Lets one list of handlers serve for subscribing and unsubscribing, so that the two can't drift apart. A
// handler is held once however often it is switched on.
template <class T, class... Args>
void Listen(bool on, engine::Event<Args...>& event, T* object,
            std::type_identity_t<void (T::*)(Args...)> handler) {
  event.Remove(object, handler);
  if (on) event.Add(object, handler);
}

}  // namespace game
