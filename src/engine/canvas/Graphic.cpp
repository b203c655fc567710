/*
 * Mixes the colour and blend that graphics are drawn with, and finds their rectangle once to keep
 * it.
 */
#include "engine/canvas/Graphic.h"

#include "engine/render/Painter.h"

namespace engine {

ENGINE_COMPONENT(HitArea);

void Graphic::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("color", color_);
  f("material", material_);
  f("catchesTouches", catchesTouches_);
}

// The canvas's alpha comes after the material, so fading acts on whatever colour that returns.
Color Graphic::Shown(const CanvasPaint& paint) const {
  Color color = color_ * tint_;
  if (material_) color = material_->Apply(color);
  return color.WithAlpha(color.a * paint.alpha);
}

Blend Graphic::GetBlend() const {
  return material_ && material_->isAdditive ? Blend::Additive : Blend::Alpha;
}

RectTransform& Graphic::GetRect() const {
  if (!rect_) rect_ = &RectTransform::Of(Object());
  return *rect_;
}

}  // namespace engine
