#pragma once

#include "BubbleShooterFramework/bubbles/BaseBubble.h"

namespace game {

// Primed every other turn. A shot beside it pops it; while primed it takes two rings of cells along.
class PrimeExplodeBubble : public shooter::BaseBubble,
                           public shooter::IHandleTurnStart,
                           public shooter::IHandleTurnEnd,
                           public shooter::IHandleBubbleTouchBeforeActivation,
                           public shooter::IHandleBubbleTouchAfterActivation {
 public:
  static constexpr int kBlastRadius = 2;

  bool Primed() const { return m_primed; }
  void SetPrimed(bool primed);

  void Activate() override;
  void OnTurnStart() override { SetPrimed(m_primed); }
  void OnTurnEnd() override { SetPrimed(!m_primed); }
  void OnBubbleTouchBeforeActivation(IBubble*) override { m_isTouchedByThrownBubble = true; }
  void OnBubbleTouchAfterActivation(IBubble* bubble) override;

  const shooter::BubbleProperties& KeyAndPropertyNameMapping() const override;
  void OnSpawn() override;
  void Fields(engine::Fields& f) override;

 protected:
  engine::Routine PopAnimationSequence() override;

 private:
  void Explode();

  Prefab m_explosionEffectPrefab;
  std::shared_ptr<engine::AudioClip> m_explodeSfx;
  float m_aoeExplodeDelay = 0.2f;

  bool m_primed = false;
  bool m_isTouchedByThrownBubble = false;
  engine::Ref<engine::Animator> m_artAnimator;
};

}  // namespace game
