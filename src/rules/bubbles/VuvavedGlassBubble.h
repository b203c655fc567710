#pragma once

#include "BubbleShooterFramework/bubbles/BaseBubble.h"

namespace game {

// Breaks when a shot lands beside it, and with it all glass that it touches, ring by ring.
class VuvavedGlassBubble : public shooter::BaseBubble, public shooter::IHandleBubbleTouchBeforeActivation {
 public:
  void OnBubbleTouchBeforeActivation(IBubble*) override { Activate(); }
  void Activate() override;
};

}  // namespace game
