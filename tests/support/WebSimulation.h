#pragma once

#include <functional>

#include "engine/web/Web.h"
#include "support/Faults.h"

namespace game {

// Puts transfers on the game's clock. Each is carried out before Web::Send returns, so servers see them in
// the order in which they were sent, and its answer comes with the next frame however busy the machine is.
// One that is left without an answer fails when its time limit has passed in the game.
struct WebSimulation {
  // False where there is no line: the request fails without having left the device.
  std::function<bool(const engine::WebRequest&)> connects = [](const auto&) { return true; };
  online::Faults& faults;

  // For the rest of this run.
  static void Begin(WebSimulation simulation);
};

}  // namespace game
