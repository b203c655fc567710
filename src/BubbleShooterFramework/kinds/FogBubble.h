#pragma once

#include "BubbleShooterFramework/bubbles/RidingBubble.h"

namespace shooter {

// Hides the bubble in its cell, and goes with it. One that pops within it shows the fog's effect.
class FogBubble : public RidingBubble,
                  public IHandleTurnStart,
                  public IHandleBubbleLanded,
                  public IHandleBubblePop {
 public:
  int Layer() const override { return 1; }
  void SetAffectedBubble(IBubble* bubble) override;

  void Pop() override;
  void Drop() override;

  void OnTurnStart() override;
  void OnBubbleLanded(IBubble* bubble) override;
  void OnBubblePopped(IBubble* bubble) override;
  void OnBubblePopEnded(IBubble*) override {}

 private:
  void OnAffectedBubbleDropped(IBubble* bubble) override;
  void OnAffectedBubblePopped(IBubble* bubble) override;
  void OnAffectedBubbleScheduledToPop(IBubble* bubble, float delay);
};

}  // namespace shooter
