/*
 * Gives a bubble of one colour its art and pop effect from the palette, and the random art while
 * its colour is still open.
 */
#include "BubbleShooterFramework/ColoredBubble.h"

#include "BubbleShooterFramework/BubblePalette.h"

namespace shooter {

ENGINE_COMPONENT(ColoredBubble);

void ColoredBubble::Fields(engine::Fields& f) {
  ColoredBubbleBase::Fields(f);
  f("randomBubbleArtPrefab", randomBubbleArtPrefab);
}

void ColoredBubble::SetBubbleColorMask(BubbleColorMask mask) {
  // Compared before the base class stores the new mask; afterwards the two would be equal and the
  // old art would stay.
  const bool isNew = mask != GetBubbleColorMask();
  ColoredBubbleBase::SetBubbleColorMask(mask);
  if (BubbleArt() && !isNew) return;
  SetArt(palette ? palette->Art(mask) : nullptr, ArtPlacement());
}

BaseBubble::Prefab ColoredBubble::PopEffectPrefab() const {
  if (!HasColor(GetBubbleColorMask())) return nullptr;
  Prefab ofColor = palette ? palette->PopEffect(GetBubbleColorMask()) : nullptr;
  return ofColor ? ofColor : BaseBubble::PopEffectPrefab();
}

void ColoredBubble::Normalize() {
  ColoredBubbleBase::Normalize();
  if (random.CanDraw()) SetArt(randomBubbleArtPrefab, ArtPlacement());
}

}  // namespace shooter
