#pragma once

#include "engine/routines/Routine.h"

namespace game {

// What the player has paid for, and what came when its seller no longer waited for it. The village gives it
// on arrival, and the coin store before it sells anything else.
class LatePurchases {
 public:
  // Also those of which only the store has yet to hear that they were given.
  static bool AreThere();
  // There are goods that the player lacks.
  static bool AreOwed();
  // All of them, and shows one after the other.
  static engine::Routine GiveAll();
};

}  // namespace game
