/*
 * Declares a bubble that changes colour every turn and pops with the effect of the colour it has
 * at that moment.
 */
#pragma once

#include <vector>

#include "BubbleShooterFramework/bubbles/BaseBubble.h"

namespace engine {
class AudioClip;
}

namespace shooter {

// Turns into another of the board's colours with every turn.
class MorphBubble : public BaseBubble, public IHandleTurnStart {
 public:
  void SetBubbleColorMask(BubbleColorMask mask) override;
  Prefab PopEffectPrefab() const override { return PopEffectOf(GetBubbleColorMask()); }
  void OnTurnStart() override;
  void OnSpawn() override;
  void Fields(engine::Fields& f) override;

 private:
  BubbleColorMask GetNextColor();
  void ShowColor() const;
  void PlayMorphSfx() const;

  std::shared_ptr<engine::AudioClip> morphSfx;
  // Shuffled colours of the level, filled at the first turn start after a spawn.
  std::vector<BubbleColorMask> colorSequence_;
  // Place of the last colour tried in colorSequence_; the next search begins one after it.
  std::size_t currentColorIndex_ = 0;
};

}  // namespace shooter
