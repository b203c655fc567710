#pragma once

#include "BubbleShooterFramework/bubbles/BaseBubble.h"

namespace game {

// Set off by a shot or a match beside it, it pops every group of colour that it touches, and other rocks.
class RainbowRockBubble : public shooter::BaseBubble,
                          public shooter::IHandleBubbleTouchBeforeActivation,
                          public shooter::IHandleAdjacentBubbleScheduledToPop {
 public:
  bool GoesByMatchBeside() const override { return true; }
  void Activate() override;
  void OnBubbleTouchBeforeActivation(IBubble* bubble) override;
  void OnAdjacentBubbleScheduledToPop(IBubble* bubble, float delay) override;
  void OnSpawn() override;
  void Fields(engine::Fields& f) override;

 private:
  float m_delay = 0.5f;   // From its own pop to the wave.
  float m_startTime = 0;  // Until its own pop.
  bool hasBlasted_ = false;
};

}  // namespace game
