#pragma once

#include "BubbleShooterFramework/bubbles/BaseBubble.h"
#include "BubbleShooterFramework/bubbles/BubbleRef.h"

namespace shooter {

// Shields the bubble in its cell: the first hit takes the cover away, a later one reaches what is under it.
class CoverBubble : public BaseBubble,
                    public IHandleTurnStart,
                    public IHandleBubblePop,
                    public IHandleBubbleLanded {
 public:
  int Layer() const override { return 1; }
  IBubble* AffectedBubble() const { return m_affectedBubble.Get(); }
  // Keeps it from popping.
  void SetAffectedBubble(IBubble* bubble);

  void SchedulePop(float delay, bool activateUponPop) override;
  void Pop() override;
  void Drop() override;

  void OnTurnStart() override;
  void OnBubbleLanded(IBubble* bubble) override;
  void OnBubblePopped(IBubble* bubble) override;
  void OnBubblePopEnded(IBubble*) override {}

  void OnDespawn() override;

 private:
  void Open();

  BubbleRef m_affectedBubble;
  long long m_scheduledOnFrame = 0;
};

}  // namespace shooter
