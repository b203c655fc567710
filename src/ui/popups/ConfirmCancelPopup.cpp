/*
 * Adds a cancelling button to a confirming popup, and turns a dismissal from a confirmation into a
 * cancellation.
 */
#include "ui/popups/ConfirmCancelPopup.h"

#include "engine/canvas/Button.h"

namespace game {

ENGINE_COMPONENT(ConfirmCancelPopup);

void ConfirmCancelPopup::Fields(engine::Fields& f) {
  ConfirmPopup::Fields(f);
  f("closeButton", closeButton);
}

void ConfirmCancelPopup::OnEnable() {
  // The base connects the confirm button, which would do nothing without this call.
  ConfirmPopup::OnEnable();
  if (closeButton) closeButton->Clicked.Add(this, &ConfirmCancelPopup::OnCloseClicked);
}
void ConfirmCancelPopup::OnDisable() {
  if (closeButton) closeButton->Clicked.Remove(this, &ConfirmCancelPopup::OnCloseClicked);
  ConfirmPopup::OnDisable();
}

}  // namespace game
