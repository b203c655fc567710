/*
 * Wires the popup's two buttons while it is enabled and turns a tap on either into OnClose. A
 * close tap first starts the anonymous sign-in; an Apple tap first makes sure that the Apple
 * service is initialized. The login flow belongs to the Apple button, which hears the same tap
 * with its own handler while it is enabled.
 */
#include "services/identity/SaveProgressPopup.h"

#include "account/login/AppleSignInService.h"
#include "account/login/FirebaseManager.h"
#include "engine/canvas/Button.h"
#include "services/identity/apple/AppleSignInButton.h"

namespace game {

ENGINE_COMPONENT(SaveProgressPopup);

void SaveProgressPopup::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("appleButton", appleButton);
  f("closeButton", closeButton);
}

void SaveProgressPopup::OnEnable() {
  if (closeButton) closeButton->Clicked.Add(this, &SaveProgressPopup::OnCloseClicked);
  if (!appleButton) return;
  appleButton->CheckButtonState();
  if (appleButton->button) appleButton->button->Clicked.Add(this, &SaveProgressPopup::OnAppleClicked);
}

void SaveProgressPopup::OnDisable() {
  if (closeButton) closeButton->Clicked.Clear();
  if (!appleButton) return;
  appleButton->DisableAppleButton();
  // Only this popup's handler is taken off, because the Apple button listens to the same event.
  if (appleButton->button) appleButton->button->Clicked.Remove(this, &SaveProgressPopup::OnAppleClicked);
}

void SaveProgressPopup::OnCloseClicked() {
  if (FirebaseManager::Instance()) FirebaseManager::Instance()->SignInAnonymous();
  OnClose();
}

void SaveProgressPopup::OnAppleClicked() {
  AppleSignInService& service = AppleSignInService::Instance();
  if (!service.IsInitialized) service.Init(false);
  OnClose();
}

}  // namespace game
