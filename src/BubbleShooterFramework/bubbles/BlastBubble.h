#pragma once

#include <vector>

#include "BubbleShooterFramework/bubbles/BaseBubble.h"

namespace shooter {

// Goes off once a shot has landed beside it, and takes others along. The shot's own match comes first.
class BlastBubble : public BaseBubble, public IHandleBubbleTouchAfterActivation {
 public:
  // What it would take now. The cells may lie outside of the board.
  virtual std::vector<VectorHex> CellsInReach() const = 0;

  void Activate() override;
  void OnBubbleTouchAfterActivation(IBubble* bubble) override;

 protected:
  // Until the bubbles of that cell pop.
  virtual float DelayOf(VectorHex cell) const = 0;
};

}  // namespace shooter
