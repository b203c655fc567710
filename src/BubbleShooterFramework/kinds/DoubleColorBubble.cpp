/*
 * Runs a bubble whose left and right halves each have their own colour, animator and random
 * settings. Colour changes go through SetColor, which updates the half and then its animator;
 * Randomize draws colours for the halves that allow it, and Normalize shows those halves as
 * undecided instead. Popping hides both halves and plays one effect, chosen by the last thrown
 * colour.
 */
#include "BubbleShooterFramework/kinds/DoubleColorBubble.h"

#include "engine/animation/Animator.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"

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

void DoubleColorBubble::KeyAndPropertyNameMapping(BubbleProperties& p) {
  BaseBubble::KeyAndPropertyNameMapping(p);
  p("LeftColor", *this, &DoubleColorBubble::LeftColor, &DoubleColorBubble::SetLeftColor);
  p("isLeftRandomizable", left_.isRandomizable);
  p("leftRandomType", left_.randomType);
  p("isLeftRandomComplement", left_.isRandomComplement);
  p("leftRandomComplementMethod", left_.randomComplementMethod);
  p("RightColor", *this, &DoubleColorBubble::RightColor, &DoubleColorBubble::SetRightColor);
  p("isRightRandomizable", right_.isRandomizable);
  p("rightRandomType", right_.randomType);
  p("isRightRandomComplement", right_.isRandomComplement);
  p("rightRandomComplementMethod", right_.randomComplementMethod);
}

void DoubleColorBubble::OnCreate() {
  ColoredBubbleBase::OnCreate();
  auto make = [](const Prefab& art, const auto& parent) -> engine::Animator* {
    // A side without an art prefab gets no animator; SetColorOnAnimator logs that, and the pop
    // skips it.
    return art ? engine::Instantiate(art, parent.Get()).template GetInChildren<engine::Animator>() : nullptr;
  };
  left_.animator = make(m_leftArtPrefab, m_leftArtParent);
  right_.animator = make(m_rightArtPrefab, m_rightArtParent);
}

void DoubleColorBubble::OnSpawn() {
  ColoredBubbleBase::OnSpawn();
  left_.Reset();
  right_.Reset();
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

void DoubleColorBubble::SetColor(Half& half, BubbleColorMask color) {
  if (half.color == color) return;
  half.color = color;
  // A name stands for a colour still to be drawn, so it goes as soon as the half takes another
  // colour.
  half.ClearName();
  SetColorOnAnimator(half);
}

void DoubleColorBubble::SetColorOnAnimator(const Half& half) const {
  if (!half.animator) return LogIt::Error(this, "null anim");
  // Switched on before the flags are set, because an inactive animator wouldn't keep them.
  half.animator->Object().SetActive(true);
  // Sets every flag, so the old colour is switched off too. The comparison is of whole values, not
  // single bits: a mask of two colours doesn't switch on the flags of its parts.
  for (BubbleColorMask color : kBubbleColorMasks)
    half.animator->SetBool(engine::EnumName(color), half.color == color);
}

void DoubleColorBubble::TakeRandomizers(const ColorRandomizers& randomizers) {
  left_.TakeRandomizer(randomizers);
  right_.TakeRandomizer(randomizers);
}

void DoubleColorBubble::Randomize() {
  if (left_.CanDraw()) SetLeftColor(left_.Draw());
  if (right_.CanDraw()) SetRightColor(right_.Draw());
}

void DoubleColorBubble::Normalize() {
  auto open = [this](Half& half, engine::Vec2 namePlace) {
    // A half with a fixed colour keeps it and only loses its name.
    if (!half.CanDraw()) return half.ClearName();
    SetColor(half, BubbleColorMask::colorless);
    // Must follow SetColor, which clears the name whenever it changes the colour.
    half.ShowName(Object(), namePlace);
  };
  // Side by side, two names would run into each other.
  open(left_, {-0.14f, 0.19f});
  open(right_, {0.14f, -0.19f});
}

void DoubleColorBubble::ShowColor() const {
  LogIt::Pellam("Color L-" + engine::EnumName(left_.color) + " R-" + engine::EnumName(right_.color) + " W-" +
                engine::EnumName(GetBubbleColorMask()));
}

// --- the pop ---

engine::Routine DoubleColorBubble::PopAnimationSequence() {
  // Comes before the early returns, so the halves vanish for a dropped bubble or one without an
  // effect as well. OnEnable brings them back.
  for (const Half* half : {&left_, &right_})
    if (half->animator) half->animator->Object().SetActive(false);
  if (IsDropped()) co_return;
  // The bubble's own mask holds both colours and can't pick one effect, so the colour noted in
  // OnBubbleThrown decides, unless an override is set.
  Prefab effect = OverridePopEffectPrefab ? OverridePopEffectPrefab : PopEffectOf(lastThrownColor_);
  if (!effect) co_return;
  Vanish();
  co_await PlayEffect(effect, FindMeter());
}

}  // namespace shooter
