/*
 * Pops the match around a landed bubble and manages colours that are left to chance. A randomizer
 * is taken first; then Randomize draws a colour, or Normalize leaves it open and shows a name.
 * Both end in the virtual SetBubbleColorMask, so a subclass can update its looks there.
 */
#include "BubbleShooterFramework/bubbles/ColoredBubbleBase.h"

#include <algorithm>

#include "BubbleShooterFramework/board/BubbleSearch.h"
#include "BubbleShooterFramework/bubbles/BubblePalette.h"
#include "engine/sound/AudioClip.h"

namespace shooter {

void ColoredBubbleBase::KeyAndPropertyNameMapping(BubbleProperties& p) {
  BaseBubble::KeyAndPropertyNameMapping(p);
  // The setter is virtual, so loading a colour also runs a subclass's override, such as the one
  // that changes the art.
  p("colorMask", *this, &ColoredBubbleBase::GetBubbleColorMask, &ColoredBubbleBase::SetBubbleColorMask);
  p("isRandomizable", *this, &ColoredBubbleBase::IsRandomizable, &ColoredBubbleBase::SetIsRandomizable);
  p("randomType", random.randomType);
  p("isRandomComplement", random.isRandomComplement);
  p("randomComplementMethod", random.randomComplementMethod);
}

void ColoredBubbleBase::OnSpawn() {
  random.Reset();
  BaseBubble::OnSpawn();
}

void ColoredBubbleBase::SetBubbleColorMask(BubbleColorMask mask) {
  BaseBubble::SetBubbleColorMask(mask);
  random.ClearName();
}

// --- the match ---

void ColoredBubbleBase::Activate() {
  const ColorMatch match = FindMatch(*this);
  if (match.cells.size() >= BIG_DROP_THRESHOLD) DispatchWouldTriggerBigDropEvent();
  // Each ring sounds higher than the one before.
  const std::size_t sounds = Palette() ? Palette()->matchSfx.size() : 0;
  // Rings beyond the last sound repeat it: with 3 sounds, distance 5 uses index 2. The sounds are
  // assigned before PopMatch so that they are there for the pops.
  for (const auto& [bubble, distance] : match.bubbles)
    if (sounds > 0) bubble->popSfx = Palette()->matchSfx[std::min<std::size_t>(distance, sounds - 1)];
  PopMatch(match.bubbles);
  BaseBubble::Activate();
}

// --- colours left to chance ---

void ColoredBubbleBase::TakeColor(const ColorRandomizers& randomizers) {
  TakeRandomizers(randomizers);
  Randomize();
}

void ColoredBubbleBase::TakePlaceholder(const ColorRandomizers& randomizers) {
  TakeRandomizers(randomizers);
  // With no randomizer to draw from, the bubble stops counting as randomizable.
  if (!random.colorRandomizer) SetIsRandomizable(false);
  Normalize();
}

void ColoredBubbleBase::Randomize() {
  if (!random.CanDraw()) return;
  SetBubbleColorMask(random.Draw());
  HandleOnScreenEnter();
}

void ColoredBubbleBase::Randomize(bool forced) {
  if (!forced || !random.CanDraw()) return Randomize();
  // The reset comes before the draw, so that the randomizer picks a new colour and doesn't return
  // the shared one.
  random.colorRandomizer->ResetActiveRandomBubble();
  SetBubbleColorMask(random.colorRandomizer->GetRandomColor());
  HandleOnScreenEnter();
}

void ColoredBubbleBase::Normalize() {
  if (!random.CanDraw()) return;
  SetBubbleColorMask(BubbleColorMask::colorless);
  // Has to follow SetBubbleColorMask, which clears the name.
  random.ShowName(Object());
}

}  // namespace shooter
