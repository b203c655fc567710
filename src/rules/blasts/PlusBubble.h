#pragma once

#include "BubbleShooterFramework/bubbles/BaseBubble.h"

namespace game {

// Pops when a shot lands beside it; the shooter then gives the player more shots.
class PlusBubble : public shooter::BaseBubble,
                   public shooter::IHandleBubbleTouchBeforeActivation,
                   public shooter::IHandleBubbleLanded {
 public:
  // The trail of the shots on their way to the queue, from the pool. Null, with an error, if it has none.
  engine::GameObject* GetVFX() const;

  void Activate() override;
  void OnBubbleTouchBeforeActivation(IBubble*) override { PopUnlessLocked(); }
  void OnBubbleLanded(IBubble* bubble) override;
  void Fields(engine::Fields& f) override;

 private:
  void PopUnlessLocked();

  Prefab m_plusBubbleTrailVFX;
};

}  // namespace game
