#pragma once

#include <string>

#include "engine/machine/DateTime.h"

namespace game {

// When the player last ordered a product on this device. A payment may be delivered weeks later, and is for
// what was sold then.
class OrderTime {
 public:
  // Now, for a product that was never ordered here.
  static engine::DateTime Of(const std::string& productId);
  static void Set(const std::string& productId, engine::DateTime time);
};

}  // namespace game
