#include "ui/popups/PopupWaits.h"

#include "ui/popups/ClosePopup.h"
#include "ui/popups/NewPopupService.h"

namespace game {

engine::Routine ShowUntil(engine::Ref<IPopup> popup, engine::Event<>& done, Opening opening) {
  IPopupService& popups = *NewPopupService::Instance();
  Latch isDone(done);
  if (opening == Opening::InFront)
    popups.OpenAndGoToFrontOfQueue(popup.Get());
  else
    popups.OpenAndCloseOthers(popup.Get());
  co_await engine::Until([&] { return isDone || !popup || ArePopupsAtRest(); });
  if (isDone && popup) popups.ClosePopup(popup.Get());
}

engine::Routine ShowUntilClosed(ClosePopup* popup, Opening opening) {
  if (popup) co_await ShowUntil(popup, popup->CloseEvent, opening);
}

bool ArePopupsAtRest() {
  const IPopupService* popups = NewPopupService::Instance();
  return !popups || !(popups->ActivePopup() || popups->IsTransitioning() || popups->IsAnyPopupOpen());
}

}  // namespace game
