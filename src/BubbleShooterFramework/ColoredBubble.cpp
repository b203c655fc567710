#include "BubbleShooterFramework/ColoredBubble.h"

#include "BubbleShooterFramework/BubblePalette.h"
#include "foundation/LogIt.h"

namespace shooter {

ENGINE_COMPONENT(ColoredBubble);

void ColoredBubble::Fields(engine::Fields& f) {
  ColoredBubbleBase::Fields(f);
  f("randomBubbleArtPrefab", randomBubbleArtPrefab);
}

void ColoredBubble::SetBubbleColorMask(BubbleColorMask mask) {
  const bool isNew = mask != GetBubbleColorMask();
  ColoredBubbleBase::SetBubbleColorMask(mask);
  if (BubbleArt() && !isNew) return;
  const BubblePalette::Look* look = palette ? palette->Find(mask) : nullptr;
  if (!look)
    game::LogIt::Warn(
        this, "Not setting art because we don't understand bubbleColorMask " + engine::EnumName(mask));
  SetArt(look ? look->art : nullptr, ArtPlacement());
}

BaseBubble::Prefab ColoredBubble::PopEffectPrefab() const {
  if (!HasColor(GetBubbleColorMask())) return nullptr;
  const BubblePalette::Look* look = palette ? palette->Find(GetBubbleColorMask()) : nullptr;
  return look && look->popEffect ? look->popEffect : BaseBubble::PopEffectPrefab();
}

void ColoredBubble::Normalize() {
  ColoredBubbleBase::Normalize();
  if (random.CanDraw()) SetArt(randomBubbleArtPrefab, ArtPlacement());
}

}  // namespace shooter
