#include "rules/blasts/ColorClearBoosterBubble.h"

#include "engine/resources/Template.h"
#include "rules/blasts/ColorClearBoosterBubbleManager.h"

namespace game {

ENGINE_COMPONENT(ColorClearBoosterBubble);

void ColorClearBoosterBubble::Fields(engine::Fields& f) {
  BaseBubble::Fields(f);
  f("popEffectPrefabPairs", popEffectPrefabPairs);
  f("m_initialScreenshakeIntensity", m_initialScreenshakeIntensity);
}

bool ColorClearBoosterBubble::IsWastedOn(shooter::IBubble* hitBubble, const shooter::IBoard& board) const {
  return !hitBubble || ColorClearBoosterBubbleManager::CalculateBubblesToPop(*hitBubble, board).empty();
}

ColorClearBoosterBubble::Prefab ColorClearBoosterBubble::PopEffectFor(shooter::BubbleColorMask color) const {
  const Prefab* effect =
      popEffectPrefabPairs.Find(HasMultipleColors(color) ? shooter::BubbleColorMask::colorless : color);
  return effect ? *effect : nullptr;
}

}  // namespace game
