/*
 * Listens to the confirm button while the popup is enabled, and can show or hide that button.
 */
#include "ui/popups/ConfirmPopup.h"

#include "engine/canvas/Button.h"

namespace game {

ENGINE_COMPONENT(ConfirmPopup);

void ConfirmPopup::Fields(engine::Fields& f) {
  DismissiblePopup::Fields(f);
  f("confirmButton", confirmButton);
}

void ConfirmPopup::OnEnable() {
  if (confirmButton) confirmButton->Clicked.Add(this, &ConfirmPopup::OnConfirmClicked);
}
void ConfirmPopup::OnDisable() {
  if (confirmButton) confirmButton->Clicked.Remove(this, &ConfirmPopup::OnConfirmClicked);
  DismissiblePopup::OnDisable();
}

void ConfirmPopup::SwitchConfirmButton(bool on) {
  // Switches the button's whole object. A dismissal, where allowed, still confirms while the
  // button is hidden.
  if (confirmButton) confirmButton->Object().SetActive(on);
}

}  // namespace game
