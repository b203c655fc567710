/*
 * Turns a report that the network is missing into one popup and, once that is closed, one
 * callback. Enabled handlers subscribe to a shared static event, and the one in charge answers it.
 * It holds on to popup and callback until the popup's close event comes.
 */
#include "ui/popups/NetworkServiceErrorHandler.h"

#include "engine/device/Device.h"
#include "ui/popups/ClosePopup.h"
#include "ui/popups/NewPopupService.h"

namespace game {

ENGINE_COMPONENT(NetworkServiceErrorHandler);

namespace {
// Of several handlers, the one that answers.
engine::Ref<NetworkServiceErrorHandler> inCharge;
}  // namespace

void NetworkServiceErrorHandler::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_noInternetPopup", m_noInternetPopup);
}

bool NetworkServiceErrorHandler::ShownNoInternetConnection() {
  if (engine::Device::Instance().isOnline()) return false;
  CallGenericNoInternetEvent();
  return true;
}

void NetworkServiceErrorHandler::OnEnable() {
  GenericNoInternetEvent.Add(this, &NetworkServiceErrorHandler::ShowNoInternetPopup);
}
void NetworkServiceErrorHandler::OnDisable() {
  GenericNoInternetEvent.Remove(this, &NetworkServiceErrorHandler::ShowNoInternetPopup);
}

void NetworkServiceErrorHandler::ShowNoInternetPopup(const Callback& onPopupClosedCallback) {
  // The first handler to be called takes charge and keeps it while it is active; the rest return,
  // so one report opens one popup.
  if (!inCharge || !inCharge->IsActiveAndEnabled()) inCharge = this;
  if (inCharge != this) return;
  IPopupService* service = NewPopupService::Instance();
  auto* popup = service ? service->GetPopup<ClosePopup>(m_noInternetPopup) : nullptr;
  if (!popup) return;
  m_onPopupClosedCallback = onPopupClosedCallback;
  const bool isKnown = popup_ == popup;
  // A repeated report while the popup is up replaces the callback but must not subscribe a second
  // time.
  if (!isKnown) popup->CloseEvent.Add(this, &NetworkServiceErrorHandler::CloseNoInternetPopup);
  popup_ = popup;
  // A change of scene closes popups without a word.
  if (!isKnown || service->ActivePopup() != popup) service->OpenAndGoToFrontOfQueue(popup);
}

void NetworkServiceErrorHandler::CloseNoInternetPopup() {
  popup_->CloseEvent.Remove(this, &NetworkServiceErrorHandler::CloseNoInternetPopup);
  // popup_ is emptied before the callback runs, so a report made from there subscribes and opens
  // anew.
  NewPopupService::Instance()->ClosePopup(std::exchange(popup_, nullptr).Get());
  // Who tries again at once may be back here before this returns.
  if (Callback closed = std::exchange(m_onPopupClosedCallback, {})) closed();
}

}  // namespace game
