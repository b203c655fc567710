#pragma once

#include <string>

#include "engine/machine/DateTime.h"

namespace game {

// When a product was last ordered on this device, and by which of the players who take turns on it. A payment
// may be delivered weeks later, and is for what was sold then, and for who has paid.
class LastOrder {
 public:
  // Now, for a product that was never ordered here.
  static engine::DateTime TimeOf(const std::string& productId);
  static bool IsOfAnotherPlayer(const std::string& productId);
  // False where players take turns, and the disk can't keep which of them it is.
  [[nodiscard]] static bool Begin(const std::string& productId);
  // The store has refused the last order. An earlier one may be paid for, and on its way.
  static void Withdraw(const std::string& productId);
};

}  // namespace game
