#pragma once

#include "engine/objects/Component.h"

namespace game {

// Shows a number that runs to each new target in the same time, however far that is, and stops exactly there.
class RunningMeter : public engine::Component {
 public:
  bool hasTransitionEffect = true;  // Otherwise it jumps.
  float transitionDuration = 0.5f;

  void Fields(engine::Fields& f) override;

 protected:
  double Target() const { return target_; }
  double Shown() const { return shown_; }
  // Both ignore a target that is no finite number, such as the share of a goal of 0.
  void RunTo(double target);
  void JumpTo(double target);
  // At once, but never beyond the target.
  void Show(double value);

  virtual void Draw(double shown) = 0;
  virtual void OnArrived() {}
  void OnUpdate() override;

 private:
  double target_ = 0;
  double shown_ = 0;
  double increment_ = 0;  // Each second.
};

}  // namespace game
