#pragma once

#include <vector>

#include "BubbleShooterFramework/bubbles/BubbleCapabilities.h"

namespace game {

class ColorClearBoosterBubble;

// When the paint bucket lands, clears the lower board of all that belongs with the bubble it hit: of its
// colour, or of its kind if it is a special one.
class ColorClearBoosterBubbleManager : public shooter::IBubbleManager {
 public:
  enum class PopDecision { Unknown, DoNotPop, PopWithoutActivate, ActivateInsteadOfPop };
  struct BubbleWithPopDecision {
    shooter::IBubble* bubble;
    PopDecision popDecision;
  };

  // In the board's order. Good until the board changes.
  std::vector<BubbleWithPopDecision> bubblesToPop;

  // Fills bubblesToPop for a bucket that hits this bubble, and changes nothing.
  void CalculateBubblesToPop(shooter::IBubble* hitBubble, const shooter::IBoard* board);

  void OnBubbleLandedOnBoard(shooter::IBubble* thrownBubble, shooter::IBubble* hitBubble,
                             shooter::IBoard* board) override;
  void OnUpdate(shooter::IBoard*) override {}

 private:
  void StartPoppingBubbles(const ColorClearBoosterBubble& bucket, shooter::VectorHex landPosition);
};

}  // namespace game
