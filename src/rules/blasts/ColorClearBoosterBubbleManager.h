#pragma once

#include <vector>

#include "BubbleShooterFramework/bubbles/BubbleCapabilities.h"

namespace game {

// When the paint bucket lands, clears the lower board of all that belongs with the bubble it hit: of its
// colour, or of its kind if it is a special one.
class ColorClearBoosterBubbleManager : public shooter::IBubbleManager {
 public:
  enum class PopDecision { Unknown, DoNotPop, PopWithoutActivate, ActivateInsteadOfPop };
  struct BubbleWithPopDecision {
    shooter::IBubble* bubble;
    PopDecision popDecision;
  };

  // All that a bucket clears that hits this bubble, in the board's order. A bucket on the board goes, too.
  static std::vector<BubbleWithPopDecision> CalculateBubblesToPop(const shooter::IBubble& hitBubble,
                                                                  const shooter::IBoard& board);

  void OnBubbleLandedOnBoard(shooter::IBubble* thrownBubble, shooter::IBubble* hitBubble,
                             shooter::IBoard* board) override;
};

}  // namespace game
