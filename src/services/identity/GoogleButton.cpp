/*
 * Turns a tap on the linked button into another start of the sign-in that GPGSManager also begins
 * by itself.
 */
#include "services/identity/GoogleButton.h"

#include "account/login/GPGSManager.h"
#include "engine/canvas/Button.h"

namespace game {

ENGINE_COMPONENT(GoogleButton);
ENGINE_COMPONENT(CheckSocialButton);

void GoogleButton::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("googleButton", googleButton);
}

void GoogleButton::OnCreate() {
  // Without a linked button the component stays idle.
  if (googleButton) googleButton->Clicked.Add(this, &GoogleButton::OnClick);
}

void GoogleButton::OnClick() {
  if (GPGSManager* platform = GPGSManager::Instance()) platform->SignInWithGoogle();
}

}  // namespace game
