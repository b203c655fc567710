/*
 * Keeps a value in step with the anchors of a fill and a handle. Presses and drags go through
 * Follow, which turns a pixel into a share of the track's width for SetValue; that clamps, shows
 * and then raises the event. Changed fields are only shown, without the event.
 */
#include "engine/canvas/Slider.h"

#include "engine/canvas/Canvas.h"

namespace engine {

ENGINE_COMPONENT(Slider);

void Slider::Fields(engine::Fields& f) {
  Selectable::Fields(f);
  f("value", value_);
  f("fill", fill_);
  f("handle", handle_);
}

void Slider::OnFieldsChanged() {
  Selectable::OnFieldsChanged();
  ShowValue();
}

void Slider::SetValue(float value) {
  value = Clamp01(value);
  if (value == value_) return;
  value_ = value;
  ShowValue();
  ValueChanged(value);
}

void Slider::ShowValue() {
  if (fill_) fill_->SetAnchors({fill_->GetAnchors().min, {value_, fill_->GetAnchors().max.y}});
  if (!handle_) return;
  const Anchors& anchors = handle_->GetAnchors();
  handle_->SetAnchors({{value_, anchors.min.y}, {value_, anchors.max.y}});
}

void Slider::Follow(Vec2 pixels) {
  // Along the way that the handle, or else the fill, can take.
  RectTransform* moved = handle_ ? handle_.Get() : fill_.Get();
  GameObject* track = moved ? moved->Object().Parent() : nullptr;
  Canvas* canvas = GetRect().GetCanvas();
  if (!track || !canvas || !Reacts()) return;
  const Rect& rect = RectTransform::Of(*track).LocalRect();
  if (rect.width <= 0) return;
  float x = track->transform.ToLocal(canvas->ScreenToWorld(pixels)).x;
  // With rect.x = -100 and a width of 200, x = 50 gives 150 / 200 = 0.75. Past the ends SetValue
  // clamps.
  SetValue((x - rect.x) / rect.width);
}

void Slider::OnPointerDown(const PointerEvent& event) {
  Selectable::OnPointerDown(event);
  Follow(event.position);
}

void Slider::OnDrag(const PointerEvent& event) {
  Follow(event.position);
}

}  // namespace engine
