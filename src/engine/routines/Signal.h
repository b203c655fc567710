#pragma once

#include "engine/base/Event.h"
#include "engine/routines/Routine.h"

namespace engine {

// Notes that an event was raised, for a routine that waits for it. The event forgets it with the routine.
//
//   Signal tapped(button.Clicked);
//   co_await tapped.Raised();
class Signal : public Trackable {
 public:
  template <class... Args>
  explicit Signal(Event<Args...>& event) {
    event.Add(this, [this](Args...) { raised_ = true; });
  }

  bool IsRaised() const { return raised_; }
  detail::ConditionWait Raised() const {
    return Until([this] { return raised_; });
  }

 private:
  bool raised_ = false;
};

}  // namespace engine
