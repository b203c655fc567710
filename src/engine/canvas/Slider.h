#pragma once

#include "engine/base/Event.h"
#include "engine/canvas/Selectable.h"

namespace engine {

// A value from 0 to 1, set by pressing or dragging. The fill reaches from its parent's left edge to the
// value, the handle stands at it.
class Slider : public Selectable, public DragHandler {
 public:
  float Value() const { return value_; }
  // Raises the event if that changes anything.
  void SetValue(float value);
  Event<float> ValueChanged;

  void Fields(engine::Fields& f) override;
  void OnFieldsChanged() override;
  void OnPointerDown(const PointerEvent& event) override;
  bool WantsDrag(const PointerEvent&) override { return Reacts(); }
  void OnDrag(const PointerEvent& event) override;

 protected:
  void OnCreate() override { ShowValue(); }

 private:
  void Follow(Vec2 pixels);
  void ShowValue();

  float value_ = 0;
  Ref<RectTransform> fill_;
  Ref<RectTransform> handle_;
};

}  // namespace engine
