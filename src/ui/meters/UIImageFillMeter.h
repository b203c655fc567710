#pragma once

#include "engine/canvas/ImageView.h"
#include "ui/meters/RunningMeter.h"

namespace game {

// A bar that moves to each new value in the same time, however far it is.
class UIImageFillMeter : public RunningMeter {
 public:
  float fillAmount() const { return static_cast<float>(Target()); }
  void SetFillAmount(float value) { RunTo(value); }
  // Jumps there.
  void SetInitialValue(float value) { JumpTo(value); }

  void Fields(engine::Fields& f) override;

 protected:
  void Draw(double shown) override;

 private:
  engine::Ref<engine::ImageView> m_image;
};

}  // namespace game
