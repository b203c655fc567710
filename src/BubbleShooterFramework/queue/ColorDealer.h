#pragma once

#include <array>
#include <span>
#include <vector>

#include "BubbleShooterFramework/queue/ColorWeight.h"
#include "engine/base/OrderedMap.h"

namespace shooter {

// Chooses the colours of the bubbles that the queue deals: by the level's list as long as it lasts, then by
// weight. As far as there is a choice, no colour comes three times in a row and none stays away for long.
class ColorDealer {
 public:
  // Colours of the level's list that left the board are drawn like the later ones.
  std::vector<BubbleColorMask> startingBubbles;
  void SetBubbleWeights(std::span<const ColorWeightPair> colorWeightPairs);

  // Begins the level's list anew.
  void Restart() { bubblesGenerated_ = 0; }
  // The level's colours help out when the pool is empty; colorless when nothing has a weight.
  BubbleColorMask GetNextColor(BubbleColorMask colorPool, BubbleColorMask levelColors);
  // Tells the log of a colour that came too often although the board has others.
  void ValidateColor(BubbleColorMask color, BubbleColorMask colorsOnBoard) const;

 private:
  BubbleColorMask DrawNext(BubbleColorMask colorPool, BubbleColorMask levelColors);
  BubbleColorMask GetRandomColor(BubbleColorMask colorPool) const;
  BubbleColorMask GetOverdueColors(BubbleColorMask colorPool) const;

  engine::OrderedMap<BubbleColorMask, float> weights_;
  engine::OrderedMap<BubbleColorMask, int> timesPassedOver_;
  std::size_t bubblesGenerated_ = 0;
  std::array<BubbleColorMask, 3> lastColors_{};  // The newest first.
};

}  // namespace shooter
