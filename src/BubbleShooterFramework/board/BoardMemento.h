#pragma once

#include <vector>

#include "BubbleShooterFramework/queue/ColorRandomizer.h"
#include "level/data/BubbleTypeBubbleDataPair.h"

namespace shooter {

// What stands on a board at one moment.
struct BoardMemento {
  std::vector<game::BubbleTypeBubbleDataPair> Bubbles;
  ColorRandomizers colorRandomizers;
};

}  // namespace shooter
