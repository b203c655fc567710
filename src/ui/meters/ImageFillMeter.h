#pragma once

#include "engine/base/Event.h"
#include "engine/canvas/ImageView.h"
#include "ui/meters/RunningMeter.h"

namespace game {

// A bar: the part of an image that is filled, from 0 to 1.
class ImageFillMeter : public RunningMeter {
 public:
  // The bar has run to this value.
  engine::Event<float> TransitionDoneEvent;

  float fillAmount() const { return static_cast<float>(Target()); }
  void SetFillAmount(float value) { RunTo(value); }
  // Jumps there.
  void SetInitialValue(float value) { JumpTo(value); }

  // Show and hide the image.
  void Begin();
  void Finish();

  void Fields(engine::Fields& f) override;

 protected:
  void Draw(double shown) override;
  void OnArrived() override { TransitionDoneEvent(fillAmount()); }

  engine::Ref<engine::ImageView> image;
};

}  // namespace game
