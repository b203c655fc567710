#include "ui/popups/PopupWaits.h"

#include "engine/device/Input.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/ConfirmCancelPopup.h"
#include "ui/popups/NewPopupService.h"

namespace game {

void OpenPopup(IPopup* popup, Opening opening) {
  IPopupService& popups = *NewPopupService::Instance();
  opening == Opening::InFront ? popups.OpenAndGoToFrontOfQueue(popup) : popups.OpenAndCloseOthers(popup);
}

engine::Routine ShowUntil(engine::Ref<IPopup> popup, engine::Event<>& done, Opening opening) {
  Latch isDone(done);
  OpenPopup(popup.Get(), opening);
  co_await engine::Until([&] { return isDone || !popup || ArePopupsAtRest(); });
  if (isDone && popup) NewPopupService::Instance()->ClosePopup(popup.Get());
}

engine::Routine ShowUntilClosed(ClosePopup* popup, Opening opening) {
  if (popup) co_await ShowUntil(popup, popup->CloseEvent, opening);
}

engine::Task<bool> IsConfirmed(std::string question) {
  const engine::Ref popup = NewPopupService::Instance()->GetPopup<ConfirmCancelPopup>(question);
  Latch isConfirmed(popup->ConfirmEvent), isCancelled(popup->CancelEvent);
  OpenPopup(popup.Get());
  co_await engine::Until([&] { return isConfirmed || isCancelled || ArePopupsAtRest(); });
  if (isConfirmed || isCancelled) NewPopupService::Instance()->ClosePopup(popup.Get());
  co_return static_cast<bool>(isConfirmed);
}

bool ArePopupsAtRest() {
  const IPopupService* popups = NewPopupService::Instance();
  return !popups || !(popups->ActivePopup() || popups->IsTransitioning() || popups->IsAnyPopupOpen());
}

bool IsPlayerTiredOfWaiting() {
  const auto* popups = NewPopupService::Instance();
  return popups && popups->IsLoadingIndicatorVisible() && !engine::Input::IsAllTaken() &&
         engine::Input::WasReleased(engine::Key::Escape);
}

}  // namespace game
