/*
 * Plays an effect by an animator trigger and hides it at other times. Play shows the visuals and
 * fires the trigger. The behaviour at the end then reports when the animator enters and leaves the
 * state, which raises StartEvent and EndEvent.
 */
#include "ui/motion/AnimatorOneShotAnimation.h"

namespace game {

ENGINE_COMPONENT(AnimatorOneShotAnimation);

void AnimatorOneShotAnimation::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("animator", animator);
  f("playParameter", playParameter);
}

void AnimatorOneShotAnimation::OnStart() {
  StartRoutine(HideUnlessPlaying());
}

// Whoever makes an effect has a frame to play it at once.
engine::Routine AnimatorOneShotAnimation::HideUnlessPlaying() {
  co_await engine::NextFrame();
  if (!isPlaying_) Hide();
}

void AnimatorOneShotAnimation::Hide() {
  if (animator) animator->SetEnabled(false);
  visuals_.Hide(Object());
}

void AnimatorOneShotAnimation::Play() {
  // Set before the animator has entered the state, so that HideUnlessPlaying doesn't hide an
  // effect that was asked for in its first frame.
  isPlaying_ = true;
  visuals_.Show();
  if (!animator) return;
  animator->SetEnabled(true);
  animator->SetTrigger(playParameter);
}

void AnimatorOneShotAnimation::DispatchStartEvent() {
  isPlaying_ = true;
  StartEvent(*this);
}

void AnimatorOneShotAnimation::DispatchEndEvent() {
  // The flag and the visuals are settled before EndEvent, so a handler that calls Play again isn't
  // undone by Hide.
  isPlaying_ = false;
  Hide();
  EndEvent(*this);
}

namespace {

// On the state that plays the effect.
class AnimatorOneShotAnimationTrigger : public engine::AnimatorBehaviour {
 public:
  void OnStateEnter(engine::Animator& animator) override {
    if (auto* effect = animator.Object().Get<AnimatorOneShotAnimation>()) effect->DispatchStartEvent();
  }
  void OnStateExit(engine::Animator& animator) override {
    if (auto* effect = animator.Object().Get<AnimatorOneShotAnimation>()) effect->DispatchEndEvent();
  }
};
ENGINE_ANIMATOR_BEHAVIOUR(AnimatorOneShotAnimationTrigger);

}  // namespace

}  // namespace game
