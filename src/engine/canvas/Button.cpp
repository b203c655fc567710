/*
 * Turns a left click into the authored calls, then the Clicked event.
 */
#include "engine/canvas/Button.h"

namespace engine {

ENGINE_COMPONENT(Button);

void Button::Fields(engine::Fields& f) {
  Selectable::Fields(f);
  f("click", click_);
}

void Button::Click() {
  // The authored calls may destroy this button; its members mustn't be touched then.
  Ref<Button> still = this;
  click_();
  if (still) Clicked();
}

void Button::OnPointerClick(const PointerEvent& event) {
  if (event.button == MouseButton::Left && Reacts()) Click();
}

}  // namespace engine
