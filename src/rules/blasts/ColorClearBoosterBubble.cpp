/*
 * Reads the bucket's settings and looks up the effect for a bubble's colour.
 */
#include "rules/blasts/ColorClearBoosterBubble.h"

#include "engine/resources/Template.h"

namespace game {

ENGINE_COMPONENT(ColorClearBoosterBubble);

void ColorClearBoosterBubble::Fields(engine::Fields& f) {
  BaseBubble::Fields(f);
  f("popEffectPrefabPairs", popEffectPrefabPairs);
  f("m_initialScreenshakeIntensity", m_initialScreenshakeIntensity);
}

ColorClearBoosterBubble::Prefab ColorClearBoosterBubble::PopEffectFor(shooter::BubbleColorMask color) const {
  // A mask of several colours shares the entry for colorless; without an entry the result is null.
  const Prefab* effect =
      popEffectPrefabPairs.Find(HasMultipleColors(color) ? shooter::BubbleColorMask::colorless : color);
  return effect ? *effect : nullptr;
}

}  // namespace game
