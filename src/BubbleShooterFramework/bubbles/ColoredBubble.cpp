/*
 * Keeps a bubble's art and pop effect in step with its colour, with separate art while the colour
 * is still to be drawn.
 */
#include "BubbleShooterFramework/bubbles/ColoredBubble.h"

#include "engine/resources/Template.h"

namespace shooter {

ENGINE_COMPONENT(ColoredBubble);

void ColoredBubble::Fields(engine::Fields& f) {
  ColoredBubbleBase::Fields(f);
  f("randomBubbleArtPrefab", randomBubbleArtPrefab);
}

void ColoredBubble::SetBubbleColorMask(BubbleColorMask mask) {
  const bool isNew = mask != GetBubbleColorMask();
  ColoredBubbleBase::SetBubbleColorMask(mask);
  // Setting the same colour again keeps the art, unless there is none yet.
  if (BubbleArt() && !isNew) return;
  SetArt(ArtOf(mask), ArtPlacement());
}

BaseBubble::Prefab ColoredBubble::PopEffectPrefab() const {
  if (!HasColor(GetBubbleColorMask())) return nullptr;
  Prefab ofColor = PopEffectOf(GetBubbleColorMask());
  return ofColor ? ofColor : BaseBubble::PopEffectPrefab();
}

void ColoredBubble::Normalize() {
  // The base goes through SetBubbleColorMask, which can set art for colorless, so the placeholder
  // art must come after it.
  ColoredBubbleBase::Normalize();
  if (random.CanDraw()) SetArt(randomBubbleArtPrefab, ArtPlacement());
}

}  // namespace shooter
