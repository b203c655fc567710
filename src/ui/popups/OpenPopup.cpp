#include "ui/popups/OpenPopup.h"

#include "engine/canvas/Button.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"

namespace game {

ENGINE_COMPONENT(OpenPopup);

void OpenPopup::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("popup", popup);
}

void OpenPopup::OnCreate() {
  Object().GetOrAdd<engine::Button>().Clicked.Add(this, &OpenPopup::Open);
}

void OpenPopup::Open() {
  IPopupService& popups = *NewPopupService::Instance();
  auto* opened = popups.GetPopup<ClosePopup>(popup);
  // Not the button's own routine: the popup that it stands on is switched off while another lies over it.
  if (opened && opened != popups.ActivePopup()) engine::StartRoutine(ShowUntilClosed(opened));
}

}  // namespace game
