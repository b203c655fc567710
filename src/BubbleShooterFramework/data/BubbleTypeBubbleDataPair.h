#pragma once

#include "BubbleShooterFramework/bubbles/BubbleType.h"
#include "BubbleShooterFramework/loading/SaveData.h"

namespace shooter {
class IBubble;
}

namespace game {

// One bubble of a level or of a board snapshot.
struct BubbleTypeBubbleDataPair {
  shooter::BubbleType bubbleType = shooter::BubbleType::Unsupported;
  shooter::SaveData bubbleData;

  static BubbleTypeBubbleDataPair FromBubble(const shooter::IBubble& bubble);

  friend bool operator==(const BubbleTypeBubbleDataPair&, const BubbleTypeBubbleDataPair&) = default;
};

}  // namespace game
