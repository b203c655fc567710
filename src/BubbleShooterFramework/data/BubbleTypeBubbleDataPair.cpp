/*
 * Pairs a bubble's type with the save data it reports, ready for storing.
 */
#include "BubbleShooterFramework/data/BubbleTypeBubbleDataPair.h"

#include "BubbleShooterFramework/bubbles/IBubble.h"

namespace game {

BubbleTypeBubbleDataPair BubbleTypeBubbleDataPair::FromBubble(const shooter::IBubble& bubble) {
  return {bubble.GetBubbleType(), bubble.GetSaveData()};
}

}  // namespace game
