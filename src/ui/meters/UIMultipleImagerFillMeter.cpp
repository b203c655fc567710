/*
 * Spreads one running value over a row of images.
 */
#include "ui/meters/UIMultipleImagerFillMeter.h"

namespace game {

ENGINE_COMPONENT(UIMultipleImagerFillMeter);

void UIMultipleImagerFillMeter::Fields(engine::Fields& f) {
  RunningMeter::Fields(f);
  f("images", images);
}

void UIMultipleImagerFillMeter::Draw(double shown) {
  // With 4 images and 0.6 shown they get 2.4, 1.4, 0.4 and -0.6: two full, one partly filled, one
  // empty. The values are passed on unclamped.
  for (std::size_t i = 0; i < images.size(); ++i)
    if (images[i])
      images[i]->SetFillAmount(static_cast<float>(shown * static_cast<double>(images.size()) - double(i)));
}

}  // namespace game
