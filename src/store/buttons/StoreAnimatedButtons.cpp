/*
 * Slides, fades and scales a store element in and out. The Start methods choose the end values and
 * hand them to Move, Fade or Scale, which set the first value at once and start a tween bound to
 * this component. ResetAnimationProperties stops those tweens and restores the resting state.
 */
#include "store/buttons/StoreAnimatedButtons.h"

#include "engine/animation/Tween.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/RectTransform.h"

namespace game {

using engine::Curve;
using engine::Vec2;

ENGINE_COMPONENT(StoreAnimatedButtons);

void StoreAnimatedButtons::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_rootTransform", m_rootTransform);
  f("m_rootTransformOriginalPosition", m_rootTransformOriginalPosition);
  f("m_canvasGroup", m_canvasGroup);
}

void StoreAnimatedButtons::ResetAnimationProperties() {
  // Stopped first, or a running tween would overwrite the values restored below.
  engine::StopTweens(*this);
  if (m_rootTransform) m_rootTransform->SetAnchoredPosition(m_rootTransformOriginalPosition);
  if (m_canvasGroup) m_canvasGroup->SetAlpha(1);
  GetTransform().SetLocalScale({1, 1});
}

void StoreAnimatedButtons::StartIntroMoveAnimation(float delay, float duration, const Curve& curve) {
  if (!m_rootTransform) return;
  // The intro ends at the stored position: with a resting y of 100 and a height of 40 it runs from
  // 140 to 100.
  const Vec2 rest = m_rootTransformOriginalPosition;
  Move(rest + Vec2{0, m_rootTransform->Height()}, rest, delay, duration, curve);
}

void StoreAnimatedButtons::StartIntroFadeAnimation(float delay, float duration, const Curve& curve) {
  Fade(0, 1, delay, duration, curve);
}

void StoreAnimatedButtons::StartIntroScaleAnimation(float delay, float duration, const Curve& curve) {
  Scale(0, 1, delay, duration, curve);
}

void StoreAnimatedButtons::StartOutroMoveAnimation(float delay, float duration, const Curve& curve) {
  if (!m_rootTransform) return;
  // The outro starts from the current position, not the stored one, and goes on in the same
  // direction: from 100 to 60 at a height of 40.
  const Vec2 here = m_rootTransform->AnchoredPosition();
  Move(here, here - Vec2{0, m_rootTransform->Height()}, delay, duration, curve);
}

void StoreAnimatedButtons::StartOutroFadeAnimation(float delay, float duration, const Curve& curve) {
  Fade(1, 0, delay, duration, curve);
}

void StoreAnimatedButtons::StartOutroScaleAnimation(float delay, float duration, const Curve& curve) {
  Scale(1, 0, delay, duration, curve);
}

void StoreAnimatedButtons::Move(Vec2 from, Vec2 to, float delay, float duration, const Curve& curve) {
  const auto step = [this](Vec2 position) { m_rootTransform->SetAnchoredPosition(position); };
  // Applied before the delay, or the element would stand at its old place until the tween begins.
  step(from);
  engine::TweenValue(*this, from, to, duration, step).With(curve).After(delay);
}

void StoreAnimatedButtons::Fade(float from, float to, float delay, float duration, const Curve& curve) {
  if (!m_canvasGroup) return;
  const auto step = [this](float alpha) { m_canvasGroup->SetAlpha(alpha); };
  step(from);
  engine::TweenValue(*this, from, to, duration, step).With(curve).After(delay);
}

void StoreAnimatedButtons::Scale(float from, float to, float delay, float duration, const Curve& curve) {
  const auto step = [this](float scale) { GetTransform().SetLocalScale({scale, scale}); };
  step(from);
  engine::TweenValue(*this, from, to, duration, step).With(curve).After(delay);
}

}  // namespace game
