#pragma once

#include "BubbleShooterFramework/bubbles/BaseBubble.h"

namespace game {

// A pod that is open while the player aims. It swallows a shot that lands in it, and all pods on the board
// take that shot's colour, by which they can be matched.
class VuvavedDuplicatorBubble : public shooter::BaseBubble,
                                public shooter::IHandleTurnStart,
                                public shooter::IHandleInterruptBubbleLanding,
                                public shooter::IHandleBubbleLanded,
                                public shooter::IHandleBubbleActionAfterPoppingAll,
                                public shooter::IHandleTurnEnd {
 public:
  // 1 while it is open, which leaves the ordinary layer to the shot.
  int Layer() const override { return layer_; }
  void SetLayer(int layer);
  void SetBubbleColorMask(shooter::BubbleColorMask mask) override;
  void Pop() override;

  void OnTurnStart() override;
  bool OnInterruptBubbleLanding(IBubble* landingBubble, shooter::VectorHex position) override;
  void OnBubbleLanded(IBubble* bubble) override;
  void OnBubbleActionAfterPoppingAll() override { SetLayer(0); }
  void OnTurnEnd() override;
  // Forgets the colour that all share.
  void OnSegmentCleared();

  void KeyAndPropertyNameMapping(shooter::BubbleProperties& p) override;
  void OnSpawn() override;

 protected:
  // With a level, and with the segment that it belongs to.
  void OnEnable() override { OnSegmentCleared(); }
  engine::Routine PopSequenceRoutine() override;

 private:
  int SavedLayer() const { return 0; }
  engine::Animator* ArtAnimator() const;

  int layer_ = 0;
};

}  // namespace game
