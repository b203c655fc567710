/*
 * Animates position, alpha and scale separately, so a caller may combine them with different
 * delays and curves. An outro leaves its end values in place until an intro or
 * ResetAnimationProperties sets them again.
 */
#pragma once

#include "engine/animation/Curve.h"
#include "engine/objects/Component.h"

namespace engine {
class CanvasGroup;
class RectTransform;
}  // namespace engine

namespace game {

// Something in the coin store that slides, fades and grows into its place, and out of it again.
class StoreAnimatedButtons : public engine::Component {
 public:
  void ResetAnimationProperties();
  void StartIntroMoveAnimation(float delay, float duration, const engine::Curve& curve);
  void StartIntroFadeAnimation(float delay, float duration, const engine::Curve& curve);
  void StartIntroScaleAnimation(float delay, float duration, const engine::Curve& curve);
  void StartOutroMoveAnimation(float delay, float duration, const engine::Curve& curve);
  void StartOutroFadeAnimation(float delay, float duration, const engine::Curve& curve);
  void StartOutroScaleAnimation(float delay, float duration, const engine::Curve& curve);

  void Fields(engine::Fields& f) override;

 private:
  void Move(engine::Vec2 from, engine::Vec2 to, float delay, float duration, const engine::Curve& curve);
  void Fade(float from, float to, float delay, float duration, const engine::Curve& curve);
  void Scale(float from, float to, float delay, float duration, const engine::Curve& curve);

  engine::Ref<engine::RectTransform> m_rootTransform;
  // Comes in through Fields and is not taken from the transform, so an animation stopped midway
  // can't shift the place where the intro ends.
  engine::Vec2 m_rootTransformOriginalPosition;
  // May be empty, in which case the fades do nothing.
  engine::Ref<engine::CanvasGroup> m_canvasGroup;
};

}  // namespace game
