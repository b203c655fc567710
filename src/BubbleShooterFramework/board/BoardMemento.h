#pragma once

#include <vector>

#include "BubbleShooterFramework/data/BubbleTypeBubbleDataPair.h"
#include "BubbleShooterFramework/queue/ColorRandomizer.h"

namespace shooter {

// What stands on a board at one moment.
struct BoardMemento {
  std::vector<game::BubbleTypeBubbleDataPair> Bubbles;
  ColorRandomizers colorRandomizers;
};

}  // namespace shooter
