#include "ui/popups/PopupOpener.h"

#include "engine/canvas/Button.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"

namespace game {

ENGINE_COMPONENT(PopupOpener);

void PopupOpener::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("popup", popup);
}

void PopupOpener::OnCreate() {
  Object().GetOrAdd<engine::Button>().Clicked.Add(this, &PopupOpener::Open);
}

void PopupOpener::Open() {
  IPopupService& popups = *NewPopupService::Instance();
  auto* opened = popups.GetPopup<ClosePopup>(popup);
  // Not the button's own routine: the popup that it stands on is switched off while another lies over it.
  if (opened && opened != popups.ActivePopup()) engine::StartRoutine(ShowUntilClosed(opened));
}

}  // namespace game
