#pragma once

#include <vector>

#include "engine/canvas/ImageView.h"
#include "ui/meters/RunningMeter.h"

namespace game {

// One bar of several images that fill up one after the other.
class UIMultipleImagerFillMeter : public RunningMeter {
 public:
  float fillAmount() const { return static_cast<float>(Target()); }
  void SetFillAmount(float value) { RunTo(value); }
  // What is shown at present.
  float pseudoAmount() const { return static_cast<float>(Shown()); }
  // Shows the value at once, as far as the fill amount allows: set that first.
  void SetInitialValue(int value) { Show(value); }

  void Fields(engine::Fields& f) override;

 protected:
  void Draw(double shown) override;

 private:
  std::vector<engine::Ref<engine::ImageView>> images;
};

}  // namespace game
