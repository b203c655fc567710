#pragma once

#include "BubbleShooterFramework/bubbles/BaseBubble.h"

namespace game {

// Bursts an ordinary shot that comes to rest beside it.
class SpikeBubble : public shooter::BaseBubble, public shooter::IHandleBubbleLanded {
 public:
  void OnBubbleLanded(IBubble* bubble) override;
};

}  // namespace game
