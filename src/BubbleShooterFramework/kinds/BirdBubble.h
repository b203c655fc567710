#pragma once

#include "BubbleShooterFramework/bubbles/BaseBubble.h"

namespace shooter {

// Flies away when a shot touches it, and when nothing but birds is left around it.
class BirdBubble : public BaseBubble, public IHandleBubbleTouchBeforeActivation, public IHandleBubblePop {
 public:
  void OnBubbleTouchBeforeActivation(IBubble* bubble) override;
  void OnBubblePopped(IBubble* bubble) override;
};

}  // namespace shooter
