#pragma once

#include "BubbleShooterFramework/bubbles/BaseBubble.h"
#include "BubbleShooterFramework/bubbles/BubbleRef.h"

namespace shooter {

// Hides the bubble in its cell, and goes with it. One that pops within it shows the fog's effect.
class FogBubble : public BaseBubble,
                  public IHandleTurnStart,
                  public IHandleBubbleLanded,
                  public IHandleBubblePop {
 public:
  int Layer() const override { return 1; }
  IBubble* AffectedBubble() const { return m_affectedBubble.Get(); }
  void SetAffectedBubble(IBubble* bubble);

  void Pop() override;
  void Drop() override;

  void OnTurnStart() override;
  void OnBubbleLanded(IBubble* bubble) override;
  void OnBubblePopped(IBubble* bubble) override;
  void OnBubblePopEnded(IBubble*) override {}

  void OnDespawn() override;

 private:
  void OnAffectedBubbleDropped(IBubble* bubble);
  void OnAffectedBubblePopped(IBubble* bubble);
  void OnAffectedBubbleScheduledToPop(IBubble* bubble, float delay);

  BubbleRef m_affectedBubble;
};

}  // namespace shooter
