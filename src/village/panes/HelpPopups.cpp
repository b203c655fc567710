/*
 * Shows two help popups one after the other: closing the first opens the second, and closing the
 * second ends the chain. PaneHelp moves on through each popup's CloseEvent, while HelpPopup ties
 * its okay button to DispatchCloseEvent between intro and outro.
 */
#include "village/panes/HelpPopups.h"

#include "engine/canvas/Button.h"
#include "ui/popups/NewPopupService.h"

namespace game {

ENGINE_COMPONENT(FtueStoreWumplePopUp);
ENGINE_COMPONENT(FtuePlaceWumplePopup);

void HelpPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_okayButton", m_okayButton);
}

void HelpPopup::OnIntroStart() {
  ClosePopup::OnIntroStart();
  if (m_okayButton) m_okayButton->Clicked.AddIfNew(this, &HelpPopup::DispatchCloseEvent);
}

void HelpPopup::OnOutroStart() {
  ClosePopup::OnOutroStart();
  if (m_okayButton) m_okayButton->Clicked.Remove(this, &HelpPopup::DispatchCloseEvent);
}

void PaneHelp::Open() {
  Show(FtueStoreWumplePopUp::kKey, &PaneHelp::OnStorePopupClosed);
}

void PaneHelp::OnStorePopupClosed() {
  // The first popup is unhooked and closed before the second is asked for, so the two steps don't
  // overlap.
  Close(FtueStoreWumplePopUp::kKey, &PaneHelp::OnStorePopupClosed);
  Show(FtuePlaceWumplePopup::kKey, &PaneHelp::OnPlacePopupClosed);
}

void PaneHelp::OnPlacePopupClosed() {
  Close(FtuePlaceWumplePopup::kKey, &PaneHelp::OnPlacePopupClosed);
}

void PaneHelp::Show(const char* key, void (PaneHelp::*onClose)()) {
  auto* popup = NewPopupService::Instance()->GetPopup<ClosePopup>(key);
  // A key without a popup ends the chain here: nothing opens, so no close follows to call the next
  // step.
  if (!popup) return;
  popup->CloseEvent.AddIfNew(this, onClose);
  NewPopupService::Instance()->OpenAndGoToFrontOfQueue(popup);
}

void PaneHelp::Close(const char* key, void (PaneHelp::*onClose)()) {
  auto* popup = NewPopupService::Instance()->GetPopup<ClosePopup>(key);
  popup->CloseEvent.Remove(this, onClose);
  NewPopupService::Instance()->ClosePopup(popup);
}

}  // namespace game
