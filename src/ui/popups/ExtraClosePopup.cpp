/*
 * Connects a list of further buttons to DispatchCloseEvent, so that each does what the close
 * button does, overrides of OnCloseClicked included. Empty entries are skipped.
 */
#include "ui/popups/ExtraClosePopup.h"

#include "engine/canvas/Button.h"

namespace game {

ENGINE_COMPONENT(ExtraClosePopup);

void ExtraClosePopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_closeButtons", m_closeButtons);
}

void ExtraClosePopup::OnEnable() {
  for (const engine::Ref<engine::Button>& button : m_closeButtons)
    if (button) button->Clicked.Add(this, &ExtraClosePopup::DispatchCloseEvent);
  // The base still connects its own close button, which isn't taken from the list.
  ClosePopup::OnEnable();
}

void ExtraClosePopup::OnDisable() {
  ClosePopup::OnDisable();
  for (const engine::Ref<engine::Button>& button : m_closeButtons)
    if (button) button->Clicked.Remove(this, &ExtraClosePopup::DispatchCloseEvent);
}

}  // namespace game
