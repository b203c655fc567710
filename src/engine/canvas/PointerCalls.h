#pragma once

#include "engine/canvas/Pointers.h"
#include "engine/objects/Methods.h"

namespace engine {

// Authored calls for what a finger does on an object, such as the ScrollView beside it:
//
//   "PointerCalls": { "down": "HudHider.OnPointerDown", "beginDrag": "HudHider.BeginDrag" }
//
// It takes no drags itself: it hears of those that something on its object takes.
class PointerCalls : public Component,
                     public PointerDownHandler,
                     public PointerUpHandler,
                     public DragHandler {
 public:
  void Fields(engine::Fields& f) override;
  void OnPointerDown(const PointerEvent&) override { down_(); }
  void OnPointerUp(const PointerEvent&) override { up_(); }
  bool WantsDrag(const PointerEvent&) override { return false; }
  void OnBeginDrag(const PointerEvent&) override { beginDrag_(); }
  void OnDrag(const PointerEvent&) override {}
  void OnEndDrag(const PointerEvent&) override { endDrag_(); }

 private:
  MethodCalls down_;
  MethodCalls up_;
  MethodCalls beginDrag_;
  MethodCalls endDrag_;
};

}  // namespace engine
