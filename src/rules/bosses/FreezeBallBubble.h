#pragma once

#include "BubbleShooterFramework/effects/BubbleArtPoolable.h"
#include "rules/bubbles/MovingVuvavedBubble.h"

namespace game {

class FreezeBallArtPoolable : public shooter::BubbleArtPoolable {
 public:
  engine::Ref<engine::GameObject> FreezeBubbleEffect;

  void Fields(engine::Fields& f) override;
};

// What a boss casts onto the board, in place of the bubble that is there. Nothing pops it; dropped, it flies
// back and hits him.
class FreezeBallBubble : public MovingVuvavedBubble {
 public:
  engine::Event<shooter::IBubble*> CastAnimationCompleted;

  // It is not seen before.
  void PlayCastAnimation();
  bool AwaitsCast() const { return awaitsCast_; }
  bool IsBeingCast() const { return isBeingCast_; }
  void SetToFrontLayerForLevelEditor() { layer_ = 1; }

  int Layer() const override { return layer_; }
  bool IsPoppable() const override { return false; }
  void SchedulePop(float, bool) override {}
  void Pop() override {}
  void OnSpawn() override;
  void KeyAndPropertyNameMapping(shooter::BubbleProperties& p) override;
  void Fields(engine::Fields& f) override;

 protected:
  void OnDisable() override;
  engine::Routine DropSequenceRoutine() override;

 private:
  engine::Routine CastRoutine();
  engine::Routine FlyIn();
  engine::Routine TweenToBossRoutine();
  void EndCast();
  void RemoveBubbleUnderneathAndSetLayerToZero();
  void SetEffectShown(bool isShown);
  engine::Vec2 BossPlace() const;

  engine::Vec2 viewportCastSource{0.5f, 0.85f};
  std::shared_ptr<engine::AudioClip> m_freezeBallReleaseClip, m_freezeBallLandClip;
  float m_arriveDistance = 0.1f;
  float castTravelTotalTime = 1;
  float timeTravelToBoss = 0.75f;

  int layer_ = 1;
  bool awaitsCast_ = false;
  bool isBeingCast_ = false;
};

}  // namespace game
