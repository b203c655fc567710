#pragma once

#include "BubbleShooterFramework/bubbles/RidingBubble.h"

namespace shooter {

// Shields the bubble in its cell: the first hit takes the cover away, a later one reaches what is under it.
class CoverBubble : public RidingBubble,
                    public IHandleTurnStart,
                    public IHandleBubblePop,
                    public IHandleBubbleLanded {
 public:
  int Layer() const override { return 1; }
  // Keeps it from popping.
  void SetAffectedBubble(IBubble* bubble) override;

  void SchedulePop(float delay, bool activateUponPop) override;
  void Pop() override;
  void Drop() override;

  void OnTurnStart() override;
  void OnBubbleLanded(IBubble* bubble) override;
  void OnBubblePopped(IBubble* bubble) override;
  void OnBubblePopEnded(IBubble*) override {}

 private:
  void Open();

  long long m_scheduledOnFrame = 0;
};

}  // namespace shooter
