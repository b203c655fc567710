#pragma once

#include "BubbleShooterFramework/bubbles/BaseBubble.h"

namespace shooter {

// Lets shots through, and bursts on their way.
class FoamBubble : public BaseBubble,
                   public IHandleTurnStart,
                   public IHandleBubbleThrown,
                   public IHandleFlightEnd,
                   public IHandleBubbleLanded,
                   public IHandleTurnEnd {
 public:
  // What a bubble of this size bursts between the two points.
  static std::vector<FoamBubble*> FindOnWay(engine::Vec2 from, engine::Vec2 to, float radius);

  void OnTurnStart() override;
  void OnBubbleThrown(IBubble* bubble) override;
  void OnFlightEnded(IBubble* bubble) override;
  void OnBubbleLanded(IBubble*) override { ForgetShot(); }
  void OnTurnEnd() override { ForgetShot(); }

 private:
  static void ForgetShot();
  static engine::Routine FollowShot(engine::Ref<IBubble> shot);
};

}  // namespace shooter
