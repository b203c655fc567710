#pragma once

#include "BubbleShooterFramework/bubbles/BubbleType.h"
#include "BubbleShooterFramework/loading/SaveData.h"

namespace game {

// One bubble of a level or of a board snapshot.
struct BubbleTypeBubbleDataPair {
  shooter::BubbleType bubbleType = shooter::BubbleType::Unsupported;
  shooter::SaveData bubbleData;

  friend bool operator==(const BubbleTypeBubbleDataPair&, const BubbleTypeBubbleDataPair&) = default;
};

}  // namespace game
