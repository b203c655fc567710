#include "engine/canvas/Graphic.h"

namespace engine {

ENGINE_COMPONENT(HitArea);

void Graphic::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("color", color_);
  f("catchesTouches", catchesTouches_);
}

RectTransform& Graphic::GetRect() const {
  if (!rect_) rect_ = &RectTransform::Of(Object());
  return *rect_;
}

}  // namespace engine
