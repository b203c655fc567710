#pragma once

#include "BubbleShooterFramework/bubbles/RidingBubble.h"

namespace game {

class DragonflyBubbleArtPoolable;

// Perches on a bubble. When that pops, it flies to another one and pops it: a group of its own colour, or an
// obstacle if it has no colour. The turn waits for it.
class DragonflyBubble : public shooter::RidingBubble, public shooter::IHandlePreScrollInitialisation {
 public:
  static constexpr int kPerchedLayer = 1;
  // In the air it counts as being in its target's cell.
  static constexpr int kFlyingLayer = 2;
  static constexpr int kRange = 15;

  // One of those within so many cells, by chance; null without any.
  IBubble* SelectColoredBubbleCandidate(int radius, const IBubble* parentBubble) const;
  IBubble* SelectObstacleBubbleCandidate(int radius) const;

  int Layer() const override { return layer_; }
  bool IsPoppable() const override { return m_isActivated; }
  void SetBubbleColorMask(shooter::BubbleColorMask mask) override;
  // While it sits on one of its own colour.
  shooter::BubbleColorMask PaintedColor() const override {
    return AffectedBubble() ? GetBubbleColorMask() & AffectedBubble()->GetBubbleColorMask()
                            : shooter::BubbleColorMask::colorless;
  }
  void Drop() override;
  void OnPreScroll() override;

  void KeyAndPropertyNameMapping(shooter::BubbleProperties& p) override;
  void OnSpawn() override;
  void OnDespawn() override;
  void Fields(engine::Fields& f) override;

 protected:
  engine::Routine PopAnimationSequence() override;

 private:
  void OnAffectedBubblePopped(IBubble* popped) override;
  void OnAffectedBubbleDropped(IBubble* dropped) override;

  engine::Routine Hunt(shooter::BubbleRef target);
  engine::Routine FlyToTarget(shooter::VectorHex cell);
  engine::Routine HopOnBubble();
  // Answers the bubble that will pop last, if any.
  IBubble* PopGroupOf(IBubble& target);
  void PopObstacle(shooter::BubbleRef target);

  DragonflyBubbleArtPoolable* Art() const;
  DragonflyBubbleArtPoolable* ShowArt(const Prefab& prefab);

  Prefab m_dragonflyBubbleArt;
  Prefab m_dragonflyFlyingArt;
  float m_goToTargetDirection = 0.5f;  // Seconds of flight.
  float m_waitBeforePop = 0.5f;
  engine::Vec2 m_hopDisplacement;
  std::shared_ptr<engine::AudioClip> takeOffSfx;

  int layer_ = kPerchedLayer;
  bool m_isActivated = false;
  engine::Vec2 m_worldPathDirection;
};

}  // namespace game
