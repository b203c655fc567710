#pragma once

#include "engine/base/Event.h"
#include "engine/canvas/Selectable.h"
#include "engine/objects/Methods.h"

namespace engine {

// Sinks while it is pressed, and tells when it was clicked. What it does can also be authored:
//
//   "Button": { "click": "ExitPopup.Quit" }
class Button : public Selectable, public PointerClickHandler {
 public:
  Button() { sink_ = 8; }

  // The authored calls come first; Clicked.Clear() leaves them.
  Event<> Clicked;
  // As if it had been clicked, even while it isn't interactable.
  void Click();

  void Fields(engine::Fields& f) override;
  void OnPointerClick(const PointerEvent& event) override;

 private:
  MethodCalls click_;
};

}  // namespace engine
