#pragma once

#include <vector>

#include "BubbleShooterFramework/ColorRandomizer.h"
#include "level/BubbleTypeBubbleDataPair.h"

namespace shooter {

// What stands on a board at one moment.
struct BoardMemento {
  std::vector<game::BubbleTypeBubbleDataPair> Bubbles;
  ColorRandomizers colorRandomizers;
};

}  // namespace shooter
