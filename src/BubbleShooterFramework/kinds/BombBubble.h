#pragma once

#include "BubbleShooterFramework/bubbles/BaseBubble.h"

namespace shooter {

// Goes off once a shot has landed beside it, and takes its neighbours along.
class BombBubble : public BaseBubble,
                   public IHandleBubbleTouchBeforeActivation,
                   public IHandleBubbleTouchAfterActivation {
 public:
  void Activate() override;
  void OnBubbleTouchBeforeActivation(IBubble*) override { isTouchedByThrownBubble_ = true; }
  // The shot's own match comes first.
  void OnBubbleTouchAfterActivation(IBubble* bubble) override;
  void OnSpawn() override;
  void Fields(engine::Fields& f) override;

 private:
  float m_delay = 0.4f;
  bool isTouchedByThrownBubble_ = false;
};

}  // namespace shooter
