/*
 * Runs a bubble with two halves, each with its own colour, randomizer and animator. OnCreate makes
 * the art of both; from then on each colour change goes through SetColor to the half's animator.
 * Randomize draws the open colours, Normalize shows them as open again, and the pop hides both
 * halves until SetColorOnAnimator switches them back on.
 */
#include "BubbleShooterFramework/DoubleColorBubble.h"

#include "engine/animation/Animator.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/LogIt.h"

namespace shooter {

using game::LogIt;

ENGINE_COMPONENT(DoubleColorBubble);

void DoubleColorBubble::Fields(engine::Fields& f) {
  ColoredBubbleBase::Fields(f);
  f("m_leftArtPrefab", m_leftArtPrefab);
  f("m_rightArtPrefab", m_rightArtPrefab);
  f("m_leftArtParent", m_leftArtParent);
  f("m_rightArtParent", m_rightArtParent);
}

// Starts from BaseBubble's mapping, not that of ColoredBubbleBase, so that the keys of the single
// colour stay out. It is built on the first call and shared by all bubbles of the class.
const BubbleProperties& DoubleColorBubble::KeyAndPropertyNameMapping() const {
  using Own = DoubleColorBubble;
  // Each half has keys of its own in place of the one colour's.
  static const BubbleProperties mapping =
      BaseBubble::KeyAndPropertyNameMapping() +
      BubbleProperties{
          Property<&Own::LeftColor, &Own::SetLeftColor>("LeftColor"),
          Property<&Own::leftRandom, &RandomColor::isRandomizable>("isLeftRandomizable"),
          Property<&Own::leftRandom, &RandomColor::randomType>("leftRandomType"),
          Property<&Own::leftRandom, &RandomColor::isRandomComplement>("isLeftRandomComplement"),
          Property<&Own::leftRandom, &RandomColor::randomComplementMethod>("leftRandomComplementMethod"),
          Property<&Own::RightColor, &Own::SetRightColor>("RightColor"),
          Property<&Own::rightRandom, &RandomColor::isRandomizable>("isRightRandomizable"),
          Property<&Own::rightRandom, &RandomColor::randomType>("rightRandomType"),
          Property<&Own::rightRandom, &RandomColor::isRandomComplement>("isRightRandomComplement"),
          Property<&Own::rightRandom, &RandomColor::randomComplementMethod>("rightRandomComplementMethod")};
  return mapping;
}

void DoubleColorBubble::OnCreate() {
  ColoredBubbleBase::OnCreate();
  // Null without art; the code that uses the animators has to allow for that.
  auto make = [](const Prefab& art, const auto& parent) -> engine::Animator* {
    return art ? engine::Instantiate(art, parent.Get()).template GetInChildren<engine::Animator>() : nullptr;
  };
  left_.animator = make(m_leftArtPrefab, m_leftArtParent);
  right_.animator = make(m_rightArtPrefab, m_rightArtParent);
}

void DoubleColorBubble::OnSpawn() {
  ColoredBubbleBase::OnSpawn();
  leftRandom.Reset();
  rightRandom.Reset();
}

void DoubleColorBubble::OnEnable() {
  // They were hidden when it popped, and their animators forget while they are switched off.
  SetColorOnAnimator(left_);
  SetColorOnAnimator(right_);
}

// --- colours ---

void DoubleColorBubble::SetBubbleColorMask(BubbleColorMask mask) {
  SetLeftColor(mask);
  SetRightColor(mask);
}

void DoubleColorBubble::SetColor(Half& half, RandomColor& random, BubbleColorMask color) {
  // An unchanged colour leaves the label and the animator alone, so OnEnable calls
  // SetColorOnAnimator directly to restore them.
  if (half.color == color) return;
  half.color = color;
  random.ClearName();
  SetColorOnAnimator(half);
}

void DoubleColorBubble::SetColorOnAnimator(const Half& half) const {
  if (!half.animator) return LogIt::Error(this, "null anim");
  // Switched on before the flags are set, since an animator forgets them while it is off. Exactly
  // the flag of the half's own colour becomes true, which also clears the one before.
  half.animator->Object().SetActive(true);
  for (BubbleColorMask color : kBubbleColorMasks)
    half.animator->SetBool(engine::EnumName(color), half.color == color);
}

void DoubleColorBubble::TakeRandomizers(const ColorRandomizers& randomizers) {
  // Each half looks up its own random type, so the two may follow different randomizers.
  leftRandom.TakeRandomizer(randomizers);
  rightRandom.TakeRandomizer(randomizers);
}

void DoubleColorBubble::Randomize() {
  // A half that can't draw keeps the colour it has.
  if (leftRandom.CanDraw()) SetLeftColor(leftRandom.Draw());
  if (rightRandom.CanDraw()) SetRightColor(rightRandom.Draw());
}

void DoubleColorBubble::Normalize() {
  auto open = [this](Half& half, RandomColor& random, float side) {
    if (!random.CanDraw()) return random.ClearName();
    SetColor(half, random, BubbleColorMask::colorless);
    // Comes after SetColor, which clears the label whenever the colour changes.
    random.ShowName(Object(), {side, 0});
  };
  open(left_, leftRandom, -0.25f);
  open(right_, rightRandom, 0.25f);
}

void DoubleColorBubble::ShowColor() const {
  LogIt::Pellam("Color L-" + engine::EnumName(left_.color) + " R-" + engine::EnumName(right_.color) + " W-" +
                engine::EnumName(GetBubbleColorMask()));
}

// --- the pop ---

engine::Routine DoubleColorBubble::PopAnimationSequence() {
  for (const Half* half : {&left_, &right_})
    if (half->animator) half->animator->Object().SetActive(false);
  // A dropped bubble ends here with its halves hidden and plays no effect.
  if (IsDropped()) co_return;
  // An override wins over the effect for the colour last thrown. Without either, the sequence ends
  // before Vanish.
  Prefab effect = OverridePopEffectPrefab ? OverridePopEffectPrefab : PopEffectOf(lastThrownColor_);
  if (!effect) co_return;
  Vanish();
  co_await PlayEffect(effect, FindSuperMeterOrb());
}

}  // namespace shooter
