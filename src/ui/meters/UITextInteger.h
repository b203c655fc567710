#pragma once

#include <string>

#include "engine/canvas/Text.h"
#include "ui/meters/RunningMeter.h"

namespace game {

class IUITextInteger {
 public:
  virtual ~IUITextInteger() = default;
  virtual int amount() const = 0;
  virtual void SetAmount(int value) = 0;
  // Whether it runs to a new amount or jumps there, and in how many seconds it runs.
  virtual bool HasTransitionEffect() const = 0;
  virtual void SetHasTransitionEffect(bool value) = 0;
  virtual float TransitionDuration() const = 0;
  virtual void SetTransitionDuration(float seconds) = 0;
  // Shows the value at once, as far as the amount allows: set that first.
  virtual void SetInitialValue(int value) = 0;
};

// A number that counts up or down to its amount.
class UITextInteger : public RunningMeter, public IUITextInteger {
 public:
  int amount() const override { return static_cast<int>(Target()); }
  void SetAmount(int value) override { RunTo(value); }
  bool HasTransitionEffect() const override { return hasTransitionEffect; }
  void SetHasTransitionEffect(bool value) override { hasTransitionEffect = value; }
  float TransitionDuration() const override { return transitionDuration; }
  void SetTransitionDuration(float seconds) override { transitionDuration = seconds; }
  void SetInitialValue(int value) override { Show(value); }

  void Fields(engine::Fields& f) override;

 protected:
  void Draw(double shown) override;

 private:
  engine::Ref<engine::Text> text;
  std::string format = "N0";
};

}  // namespace game
