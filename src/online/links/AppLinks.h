#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/base/PerRun.h"

namespace online {

// The links with which the platform opens the game, or calls it back.
struct AppLinks {
  // That of this launch, from --link; empty for none.
  static inline engine::PerRun<std::string> launchLink;
  // One that reaches the running game.
  static inline engine::Event<const std::string&> Activated;

  // From a second start of the game to the running one, which looks for it every second. False when it can't
  // be written.
  [[nodiscard]] static bool HandOver(const std::string& link);
  static void TakeHandedOver();
};

}  // namespace online
