/*
 * Draws a running number as the filled part of an image.
 */
#include "ui/meters/ImageFillMeter.h"

#include "foundation/logging/LogIt.h"

namespace game {

ENGINE_COMPONENT(ImageFillMeter);

void ImageFillMeter::Fields(engine::Fields& f) {
  RunningMeter::Fields(f);
  f("image", image);
}

void ImageFillMeter::Begin() {
  if (image) image->SetEnabled(true);
}

void ImageFillMeter::Finish() {
  // Only hides the image; the value behind it keeps running.
  if (image) image->SetEnabled(false);
}

void ImageFillMeter::Draw(double shown) {
  // The run goes on without an image and still reports its arrival.
  if (!image) return LogIt::Error(this, "null image");
  image->SetFillAmount(static_cast<float>(shown));
}

}  // namespace game
