/*
 * Extends the plain settings with support, sharing and account buttons. Click handlers are added
 * on enabling and removed on disabling, around the base class's own work. Sharing runs as a
 * routine that lasts until the game has the focus again, which keeps a second share from starting
 * meanwhile.
 */
#include "services/settings/VuvavedSettingsPopup.h"

#include "account/login/AppleSignInService.h"
#include "engine/canvas/Button.h"
#include "foundation/texts/Localization.h"
#include "services/identity/apple/AppleSignInButton.h"
#include "ui/screens/UIView.h"
#include "ui/widgets/StorePage.h"

namespace game {

ENGINE_COMPONENT(VuvavedSettingsPopup);

void VuvavedSettingsPopup::Fields(engine::Fields& f) {
  SettingsPopup::Fields(f);
  f("m_socialButton", m_socialButton);
  f("m_deleteAccountButton", m_deleteAccountButton);
  f("m_supportButton", m_supportButton);
  f("editProfileButtonFTUE", editProfileButtonFTUE);
  f("editProfileScrim", editProfileScrim);
  f("shareURLGameButton", shareURLGameButton);
}

void VuvavedSettingsPopup::OnEnable() {
  SettingsPopup::OnEnable();
  // Set anew at each showing, so that a false left from before can't hold up the wait in Share.
  isFocus = true;
  if (m_supportButton) {
    // The opener must have subscribed before this point, or the button can't be pressed.
    m_supportButton->SetInteractable(SupportClickEvent.HasHandlers());
    m_supportButton->Clicked.Add(this, &VuvavedSettingsPopup::OnSupportButtonClicked);
  }
  if (shareURLGameButton)
    shareURLGameButton->Clicked.Add(this, &VuvavedSettingsPopup::OnShareURLGameButtonClicked);
  ShowAccount();
}

// Brings the account buttons in line with the Apple sign-in: deletion is offered only to somebody
// signed in that way. It also adds a click handler, so call it once per enabling, to match the
// single removal in OnDisable.
void VuvavedSettingsPopup::ShowAccount() {
  if (m_deleteAccountButton)
    m_deleteAccountButton->SetActive(AppleSignInService::Instance().IsLoggedInToApple());
  if (!m_socialButton) return;
  if (auto* signIn = m_socialButton->Object().Get<AppleSignInButton>()) signIn->CheckButtonState();
  m_socialButton->Clicked.Add(this, &VuvavedSettingsPopup::OnSocialButtonClicked);
}

void VuvavedSettingsPopup::OnDisable() {
  if (m_socialButton) m_socialButton->Clicked.Remove(this, &VuvavedSettingsPopup::OnSocialButtonClicked);
  if (m_supportButton) m_supportButton->Clicked.Remove(this, &VuvavedSettingsPopup::OnSupportButtonClicked);
  if (shareURLGameButton)
    shareURLGameButton->Clicked.Remove(this, &VuvavedSettingsPopup::OnShareURLGameButtonClicked);
  SettingsPopup::OnDisable();
}

// The profile editor lies over the settings, and the back key and taps beside them are meant for it.
void VuvavedSettingsPopup::OnDismissed() {
  // With another window in sight the dismissal is dropped here, and the settings stay open beneath
  // it.
  if (!UIView::IsAnyWindowInSight()) SettingsPopup::OnDismissed();
}

void VuvavedSettingsPopup::OnShareURLGameButtonClicked() {
  // A tap while the handle still stands for a running share is ignored.
  if (!sharing_) sharing_ = StartRoutine(Share());
}

engine::Routine VuvavedSettingsPopup::Share() {
  const std::string invitation = Localization::GetText("Share_Text");
  // The invitation is passed twice, once alone and once with the store page on a line of its own.
  engine::Device::Instance().share(Localization::GetText("Share_Title"), invitation,
                                   invitation + "\n" + StorePage());
  // The sheet takes the focus a moment later, if it takes it at all.
  co_await engine::RealSeconds(0.5);
  // Checked without the pause above, isFocus would still be true and the routine would end before
  // the sheet appeared. If the focus is never lost, the routine ends after the half second.
  co_await engine::Until([this] { return isFocus; });
}

}  // namespace game
