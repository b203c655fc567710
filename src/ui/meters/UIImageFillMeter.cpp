#include "ui/meters/UIImageFillMeter.h"

namespace game {

ENGINE_COMPONENT(UIImageFillMeter);

void UIImageFillMeter::Fields(engine::Fields& f) {
  RunningMeter::Fields(f);
  f("m_image", m_image);
}

void UIImageFillMeter::Draw(double shown) {
  if (m_image) m_image->SetFillAmount(static_cast<float>(shown));
}

}  // namespace game
