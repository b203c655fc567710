#pragma once

#include "BubbleShooterFramework/bubbles/BaseBubble.h"

namespace shooter {

// Nothing pops it; it has to fall.
class CatMatBubble : public BaseBubble {
 public:
  void OnSpawn() override {
    BaseBubble::OnSpawn();
    AddLock();
  }
};

}  // namespace shooter
