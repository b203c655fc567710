/*
 * Moves a popup in and out with a set of tweens on movementTarget. SetIsOn picks the direction,
 * TweenIn or TweenOut sets the state and raises the start event, and the last tween's end calls
 * Complete, which reads the state to know which end to report.
 */
#include "ui/popups/TweenerPopup.h"

#include "ui/popups/NewPopupService.h"

namespace game {

using engine::Ease;
using engine::Vec3;

void TweenerPopup::Fields(engine::Fields& f) {
  PopupBase::Fields(f);
  f("movementTarget", movementTarget);
  f("popupSpeed", popupSpeed);
}

void TweenerPopup::SetIsOn(bool on) {
  m_isOn = on;
  if (on) Show();
  const bool isGoingThere =
      on ? _mState == TransitionState::TransitioningIn || _mState == TransitionState::IdleIn
         : _mState == TransitionState::TransitioningOut || _mState == TransitionState::IdleOut;
  // Asking for a direction that is under way or already reached starts nothing anew.
  if (isGoingThere) return;
  if (on) {
    TweenIn();
  } else {
    TweenOut();
  }
}

void TweenerPopup::TweenIn() {
  // A transition that is still running is completed first, so its end event comes before the next
  // start event.
  EndTweens();
  movementTarget->transform.SetPosition(GetTransform().Position());
  movementTarget->transform.SetLocalScale(0.0001f);
  _mState = TransitionState::TransitioningIn;
  DispatchIntroStartEvent();
  StartTweens(1);
}

void TweenerPopup::TweenOut() {
  EndTweens();
  _mState = TransitionState::TransitioningOut;
  DispatchOutroStartEvent();
  StartTweens(0.00001f);
}

void TweenerPopup::StartTweens(float scale) {
  constexpr float kHop = 3;
  engine::GameObject& target = *movementTarget;
  const IPopupService* service = NewPopupService::Instance();
  const Vec3 way =
      service ? service->AttachPoint().transform.Position() - target.transform.Position() : Vec3();
  // The two hops cancel out: with popupSpeed 1 the target rises by 3 in the first half second and
  // sinks by 3 in the second, leaving only the way to the attach point.
  _mTweens = {ScaleTo(target, scale, popupSpeed),
              MoveBy(target, {0, kHop}, popupSpeed / 2).With(Ease::OutCirc),
              MoveBy(target, {0, -kHop}, popupSpeed / 2).With(Ease::InCirc).After(popupSpeed / 2),
              MoveBy(target, way, popupSpeed).OnEnd([this] { Complete(); }, this)};
}

void TweenerPopup::EndTweens() {
  if (_mTweens.empty()) return;
  for (engine::Tween& tween : _mTweens) tween.Stop();
  Complete();
}

void TweenerPopup::Complete() {
  // Cleared before the events, since a listener may call SetIsOn and fill the list with new
  // tweens.
  _mTweens.clear();
  if (_mState == TransitionState::TransitioningIn) {
    _mState = TransitionState::IdleIn;
    DispatchIntroEndEvent();
  } else {
    _mState = TransitionState::IdleOut;
    DispatchOutroEndEvent();
  }
}

}  // namespace game
