#pragma once

#include "BubbleShooterFramework/bubbles/BaseBubble.h"

namespace game {

// The paint bucket. It lands on top of what it hits; ColorClearBoosterBubbleManager does the clearing.
class ColorClearBoosterBubble : public shooter::BaseBubble {
 public:
  int Layer() const override { return 2; }
  float InitialScreenshakeIntensity() const { return m_initialScreenshakeIntensity; }
  // What a bubble that it clears turns into; null leaves it its own effect.
  Prefab PopEffectFor(shooter::BubbleColorMask color) const;
  void Fields(engine::Fields& f) override;

 private:
  engine::OrderedMap<shooter::BubbleColorMask, Prefab> popEffectPrefabPairs;
  float m_initialScreenshakeIntensity = 0;
};

}  // namespace game
