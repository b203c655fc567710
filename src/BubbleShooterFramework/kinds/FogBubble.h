#pragma once

#include "BubbleShooterFramework/bubbles/ShieldBubble.h"

namespace shooter {

// Hides the bubble in its cell, and goes with it. One that pops within it shows the fog's effect.
class FogBubble : public ShieldBubble {
 public:
  void SetAffectedBubble(IBubble* bubble) override;
  void Pop() override;

 protected:
  void Open() override { Pop(); }

 private:
  void OnAffectedBubbleDropped(IBubble* bubble) override;
  void OnAffectedBubblePopped(IBubble* bubble) override;
  void OnAffectedBubbleScheduledToPop(IBubble* bubble, float delay);
};

}  // namespace shooter
