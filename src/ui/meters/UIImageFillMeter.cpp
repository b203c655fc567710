/*
 * Binds the inherited image to the field name "m_image".
 */
#include "ui/meters/UIImageFillMeter.h"

namespace game {

ENGINE_COMPONENT(UIImageFillMeter);

void UIImageFillMeter::Fields(engine::Fields& f) {
  // Passes over ImageFillMeter::Fields, so what that registers isn't registered here.
  RunningMeter::Fields(f);
  f("m_image", image);
}

}  // namespace game
