/*
 * Lets a routine open a popup and wait for the player's answer. ShowUntil and IsConfirmed take the
 * same path: latch the events, open the popup, wait, and close it if an answer came. The wait also
 * ends when the popup is destroyed or no popup is open any more, so a routine does not hang on an
 * answer that cannot come.
 */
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
  // Made before the popup opens, so that an event raised during the opening is not missed.
  Latch isDone(done);
  OpenPopup(popup.Get(), opening);
  co_await engine::Until([&] { return isDone || !popup || ArePopupsAtRest(); });
  if (isDone && popup) NewPopupService::Instance()->ClosePopup(popup.Get());
}

engine::Routine ShowUntilClosed(ClosePopup* popup, Opening opening) {
  // The check comes first because CloseEvent is read from the popup.
  if (popup) co_await ShowUntil(popup, popup->CloseEvent, opening);
}

engine::Task<bool> IsConfirmed(engine::Ref<ConfirmCancelPopup> question) {
  Latch isConfirmed(question->ConfirmEvent), isCancelled(question->CancelEvent);
  OpenPopup(question.Get());
  co_await engine::Until([&] { return isConfirmed || isCancelled || !question || ArePopupsAtRest(); });
  if (question && (isConfirmed || isCancelled)) NewPopupService::Instance()->ClosePopup(question.Get());
  // Closed or destroyed without an answer counts as no.
  co_return static_cast<bool>(isConfirmed);
}

engine::Task<bool> IsConfirmed(const std::string& question) {
  return IsConfirmed(NewPopupService::Instance()->GetPopup<ConfirmCancelPopup>(question));
}

bool ArePopupsAtRest() {
  const IPopupService* popups = NewPopupService::Instance();
  // Without a service there is nothing to wait for, which ends the waits above.
  return !popups || !(popups->ActivePopup() || popups->IsTransitioning() || popups->IsAnyPopupOpen());
}

bool IsPlayerTiredOfWaiting() {
  const auto* popups = NewPopupService::Instance();
  return popups && popups->IsLoadingIndicatorVisible() && !engine::Input::IsAllTaken() &&
         engine::Input::WasReleased(engine::Key::Escape);
}

}  // namespace game
