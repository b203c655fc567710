#pragma once

#include "BubbleShooterFramework/bubbles/RidingBubble.h"

namespace shooter {

// Lies over the bubble in its cell until a shot lands, or a match pops, beside it.
class ShieldBubble : public RidingBubble,
                     public IHandleTurnStart,
                     public IHandleBubblePop,
                     public IHandleBubbleLanded {
 public:
  int Layer() const override { return 1; }
  bool IsShield() const override { return true; }
  bool GoesByMatchBeside() const override { return true; }
  void Pop() override;
  void Drop() override;

  void OnTurnStart() override;
  void OnBubbleLanded(IBubble* bubble) override;
  void OnBubblePopped(IBubble* bubble) override;

 protected:
  virtual void Open() = 0;
};

}  // namespace shooter
