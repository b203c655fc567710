#pragma once

#include <vector>

#include "engine/animation/Tween.h"
#include "ui/popups/PopupBase.h"

namespace game {

// A popup without an animator: a part of it grows out of nothing while it hops over to where popups stand,
// and shrinks in the same way.
class TweenerPopup : public PopupBase {
 public:
  engine::Ref<engine::GameObject> movementTarget;

  void SetIsOn(bool on) override;
  void EndTransition() override { EndTweens(); }
  void Fields(engine::Fields& f) override;

 protected:
  enum class TransitionState { IdleOut, TransitioningIn, IdleIn, TransitioningOut };

  TransitionState State() const { return _mState; }
  virtual void TweenOut();
  // Brings what moves to its end at once.
  void EndTweens();

  float popupSpeed = 1;  // Seconds that a transition takes.

 private:
  void TweenIn();
  void StartTweens(float scale);
  void Complete();

  TransitionState _mState = TransitionState::IdleOut;
  std::vector<engine::Tween> _mTweens;
};

}  // namespace game
