/*
 * Turns pointer events into a pressed state and shows it as a tint and a shift of the widget. The
 * handlers go through SetPressed, which does nothing without a change; the other setters store
 * their value and call ShowState, which reads all state afresh.
 */
#include "engine/canvas/Selectable.h"

#include "engine/canvas/CanvasGroup.h"

namespace engine {

void StateColors::Fields(engine::Fields& f) {
  f("normal", normal);
  f("pressed", pressed);
  f("disabled", disabled);
}

void Selectable::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("interactable", interactable_);
  f("graphic", graphic_);
  f("colors", colors_);
  f("sink", sink_);
}

bool Selectable::Reacts() const {
  return interactable_ && IsActiveAndEnabled() && CanvasGroup::LetsInteract(Object());
}

void Selectable::SetInteractable(bool interactable) {
  if (interactable == interactable_) return;
  interactable_ = interactable;
  // The tint puts disabled before pressed, but the sink goes by pressed_ alone, so a widget left
  // pressed would stay down.
  if (!interactable) pressed_ = false;
  ShowState();
}

void Selectable::SetColors(const StateColors& colors) {
  colors_ = colors;
  ShowState();
}

void Selectable::SetGraphic(Graphic& graphic) {
  graphic_ = &graphic;
  ShowState();
}

void Selectable::ShowState() {
  Graphic* graphic = graphic_ ? graphic_.Get() : Object().Get<Graphic>();
  if (graphic)
    graphic->SetTint(!interactable_ ? colors_.disabled : pressed_ ? colors_.pressed : colors_.normal);
  if (sink_ != 0) GetRect().SetDrawOffset({0, pressed_ ? -sink_ : 0});
}

void Selectable::SetPressed(bool pressed) {
  if (pressed == pressed_) return;
  pressed_ = pressed;
  ShowState();
}

void Selectable::OnDisable() {
  // OnEnable only shows the state, so a press kept here would be visible again on the next
  // enabling.
  SetPressed(false);
}
void Selectable::OnPointerDown(const PointerEvent& event) {
  if (event.button == MouseButton::Left && Reacts()) SetPressed(true);
}
void Selectable::OnPointerUp(const PointerEvent&) {
  SetPressed(false);
}
void Selectable::OnPointerExit(const PointerEvent&) {
  SetPressed(false);
}
void Selectable::OnPointerReturn(const PointerEvent& event) {
  OnPointerDown(event);
}

}  // namespace engine
