/*
 * Listens to the close button while the popup is enabled. The button, a dismissal and
 * DispatchCloseEvent all end in OnCloseClicked.
 */
#include "ui/popups/ClosePopup.h"

#include "engine/canvas/Button.h"

namespace game {

ENGINE_COMPONENT(ClosePopup);

void ClosePopup::Fields(engine::Fields& f) {
  DismissiblePopup::Fields(f);
  f("closeButton", closeButton);
}

void ClosePopup::OnEnable() {
  // The method is virtual, so a press reaches a derived popup's override.
  if (closeButton) closeButton->Clicked.Add(this, &ClosePopup::OnCloseClicked);
}
void ClosePopup::OnDisable() {
  if (closeButton) closeButton->Clicked.Remove(this, &ClosePopup::OnCloseClicked);
  DismissiblePopup::OnDisable();
}

}  // namespace game
