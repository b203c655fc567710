/*
 * Moves a shown number toward its target at a steady speed and has the derived class draw each
 * step. RunTo sets the speed, OnUpdate applies it, and Show keeps it from overshooting.
 */
#include "ui/meters/RunningMeter.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/Time.h"

namespace game {

void RunningMeter::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("hasTransitionEffect", hasTransitionEffect);
  f("transitionDuration", transitionDuration);
}

void RunningMeter::RunTo(double target) {
  if (target == target_ || !std::isfinite(target)) return;
  if (!hasTransitionEffect) return JumpTo(target);
  target_ = target;
  // From 0 to 100 in 0.5 seconds makes 200 a second. A duration of 0 makes the speed endless, and
  // Show cuts that to the target.
  increment_ = (target - shown_) / transitionDuration;
}

void RunningMeter::JumpTo(double target) {
  if (!std::isfinite(target)) return;
  target_ = target;
  Show(target);
}

void RunningMeter::Show(double value) {
  if (std::isnan(value)) return;
  shown_ = value >= shown_ ? std::min(value, target_) : std::max(value, target_);
  Draw(shown_);
}

void RunningMeter::OnUpdate() {
  // Without any time passing, an endless speed would give no number.
  if (!hasTransitionEffect || shown_ == target_ || engine::Time::Delta() <= 0) return;
  Show(shown_ + increment_ * engine::Time::Delta());
  // An exact comparison works, as Show ends on the target's own value. JumpTo doesn't report an
  // arrival.
  if (shown_ == target_) OnArrived();
}

}  // namespace game
