/*
 * Starts colourless and takes on the colour of a bubble that touches it, before activation, so
 * that a match search can then find it under that colour. The change swaps the art and plays the
 * effect and sound of the new colour.
 */
#include "BubbleShooterFramework/kinds/WildcardBubble.h"

#include "engine/sound/AudioClip.h"
#include "ui/audio/AudioManager.h"

namespace shooter {

ENGINE_COMPONENT(WildcardBubble);

void WildcardBubble::Fields(engine::Fields& f) {
  BaseBubble::Fields(f);
  f("transformSfx", transformSfx);
}

void WildcardBubble::OnSpawn() {
  BaseBubble::OnSpawn();
  SetBubbleColorMask(BubbleColorMask::colorless);
}

void WildcardBubble::SetBubbleColorMask(BubbleColorMask mask) {
  const bool isNew = mask != GetBubbleColorMask();
  BaseBubble::SetBubbleColorMask(mask);
  // Art is also set when there is none yet, even if the colour stays the same.
  if (!BubbleArt() || isNew) SetArt(ArtOf(mask), ArtPlacement());
}

void WildcardBubble::OnBubbleTouchBeforeActivation(IBubble* bubble) {
  const BubbleColorMask color = bubble->GetBubbleColorMask();
  // A touch by a colourless or many-coloured bubble changes nothing.
  if (!IsPoppable() || !IsSingleColor(color)) return;
  SetBubbleColorMask(color);
  // It bursts out of what it was.
  Prefab effect = PopEffectOf(color);
  if (!effect) return;
  StartRoutine(PlayEffect(effect));
  game::AudioManager::Instance().PlaySoundEffect(transformSfx);
}

engine::Routine WildcardBubble::PopAnimationSequence() {
  if (!PopEffectPrefab()) co_return;
  Vanish();
  co_await PlayEffect(PopEffectPrefab());
}

}  // namespace shooter
