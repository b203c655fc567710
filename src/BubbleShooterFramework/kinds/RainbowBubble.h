#pragma once

#include "BubbleShooterFramework/bubbles/BaseBubble.h"

namespace shooter {

// Pops every group of colour around it.
class RainbowBubble : public BaseBubble, public IHandleBubbleTouchBeforeActivation {
 public:
  void Activate() override;
  void OnBubbleTouchBeforeActivation(IBubble* bubble) override;
  void Fields(engine::Fields& f) override;

 private:
  float m_screenshakeIntensity = 0;
};

}  // namespace shooter
