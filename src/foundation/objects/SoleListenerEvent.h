#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/base/Event.h"
#include "engine/base/Log.h"

namespace game {

// An event that one listener is meant for. A further one hears it too, but is logged.
template <class... Args>
class SoleListenerEvent : public engine::Event<Args...> {
 public:
  explicit SoleListenerEvent(std::function<std::string()> complaint) : complaint_(std::move(complaint)) {}

  template <class... Listener>
  void Add(Listener&&... listener) {
    if (this->HasHandlers()) engine::Log::Error(complaint_());
    engine::Event<Args...>::Add(std::forward<Listener>(listener)...);
  }

 private:
  std::function<std::string()> complaint_;
};

}  // namespace game
