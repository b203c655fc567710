#pragma once

#include <string>

#include "engine/animation/Animator.h"
#include "ui/motion/IOneShotAnimation.h"
#include "ui/widgets/Visuals.h"

namespace game {

// An effect that an animator plays, seen only while it does. The state of the controller that the trigger
// leads to has the behaviour AnimatorOneShotAnimationTrigger; what it leads back to is rest.
class AnimatorOneShotAnimation : public engine::Component, public IOneShotAnimation {
 public:
  void Play() override;
  bool isPlaying() const override { return isPlaying_; }

  // The state that plays the effect was entered, or left.
  void DispatchStartEvent();
  void DispatchEndEvent();

  void Fields(engine::Fields& f) override;

 protected:
  void OnStart() override;

 private:
  engine::Routine HideUnlessPlaying();
  void Hide();

  engine::Ref<engine::Animator> animator;
  std::string playParameter;
  bool isPlaying_ = false;
  Visuals visuals_;
};

}  // namespace game
