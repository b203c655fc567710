/*
 * A blast bubble whose flag flips at the end of each turn and decides both whether it is chainable
 * and whether it reaches other cells.
 */
#pragma once

#include "BubbleShooterFramework/bubbles/BlastBubble.h"

namespace game {

// Primed every other turn. A shot beside it pops it; while primed it takes two rings of cells along.
class PrimeExplodeBubble : public shooter::BlastBubble,
                           public shooter::IHandleTurnStart,
                           public shooter::IHandleTurnEnd {
 public:
  bool Primed() const { return m_primed; }
  void SetPrimed(bool primed);

  bool IsChainable() const override { return m_primed; }
  std::vector<shooter::VectorHex> CellsInReach() const override;
  // Writes back the value it already has, which leaves the rule alone and only tells the animator
  // again.
  void OnTurnStart() override { SetPrimed(m_primed); }
  void OnTurnEnd() override { SetPrimed(!m_primed); }

  void KeyAndPropertyNameMapping(shooter::BubbleProperties& p) override;
  void OnSpawn() override;
  void Fields(engine::Fields& f) override;

 protected:
  // The same for each cell, near or far, so the two rings don't go one after the other.
  float DelayOf(shooter::VectorHex) const override { return m_aoeExplodeDelay; }
  engine::Routine PopAnimationSequence() override;

 private:
  Prefab m_explosionEffectPrefab;
  std::shared_ptr<engine::AudioClip> m_explodeSfx;
  float m_aoeExplodeDelay = 0.2f;

  bool m_primed = false;
  engine::Ref<engine::Animator> m_artAnimator;
};

}  // namespace game
