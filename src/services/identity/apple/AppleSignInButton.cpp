/*
 * Carries a tap through the Apple login to a synced game. Clicked asks the service for
 * credentials, the answer comes back through the service's events that Listen binds, and Connect
 * then signs in, changes the back-end user if need be and starts a sync. EndFlow reports the end
 * through FinishEvent. Two flags steer this: isLoggingFlow marks a flow that a tap began, and
 * isConnecting_ keeps further credentials from starting Connect while one is running.
 */
#include "services/identity/apple/AppleSignInButton.h"

#include "account/login/AppleSignInService.h"
#include "account/login/BackendLogin.h"
#include "account/login/FirebaseManager.h"
#include "engine/base/Log.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Text.h"
#include "foundation/texts/Localization.h"
#include "online/identity/client/AppleAuth.h"
#include "online/identity/client/Identity.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/consent/CoppaCompliance.h"

namespace game {

using engine::Log;
using enum AppleSignInButtonState;

namespace {

bool IsOldEnough() {
  return CoppaCompliance::AgeSet() && CoppaCompliance::ThirteenOrOver();
}

// Whether a server has told as whom the account plays.
bool IsAccountKnown() {
  return !online::Identity::Instance()->AccountWith(online::kAppleProvider).empty();
}

}  // namespace

void AppleSignInButton::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("button", button);
  f("buttonText", buttonText);
}

void AppleSignInButton::OnEnable() {
  if (button) button->Clicked.Add(this, &AppleSignInButton::Clicked);
  Listen(true);
}

void AppleSignInButton::OnDisable() {
  if (button) button->Clicked.Remove(this, &AppleSignInButton::Clicked);
  // During a flow this passes true and keeps the handlers, so an answer is still heard after the
  // screen has closed. EndFlow takes them off later.
  Listen(isLoggingFlow);
}

void AppleSignInButton::Listen(bool listens) {
  auto bind = [&](auto& event, auto handler) {
    // OnDisable may have left the handlers in place during a flow, so the next OnEnable must not
    // add them twice.
    listens ? event.AddIfNew(this, handler) : event.Remove(this, handler);
  };
  bind(AppleSignInService::OnCredentialsAuthorized,
       &AppleSignInButton::HandleAppleSignInCredentialAuthorized);
  bind(AppleSignInService::OnCredentialsNotFound, &AppleSignInButton::HandleAppleSignInCredentialNotFound);
  bind(AppleSignInService::OnCredentialsError, &AppleSignInButton::HandleAppleSignInCredentialError);
  bind(AppleSignInService::OnCredentialsRevoked, &AppleSignInButton::HandleAppleSignInCredentialRevoked);
}

// --- what it shows ---

void AppleSignInButton::CheckButtonState() {
  Log::Info("[AppleSignInButton] CheckButtonState");
  // An age that was never set counts as too young. Passing false leaves the button's object shown
  // or hidden as it was.
  setButtonState(IsOldEnough() ? NotConnected : NotSupported, false);
}

bool AppleSignInButton::IsButtonActive() const {
  return IsOldEnough() && active;
}

void AppleSignInButton::setButtonState(AppleSignInButtonState state, bool needToSetElement) {
  if (button) {
    // Connecting, for example, is active but cannot be tapped, while NotSupported is neither and
    // also hides the object if needToSetElement is true.
    active = state != NotSupported;
    button->SetInteractable(active && state != Connecting);
    if (needToSetElement) button->Object().SetActive(active);
  }
  if (!buttonText) return;
  buttonText->Object().SetActive(true);
  buttonText->SetText(getLocalizedButtonText(state));
}

// --- the flow ---

void AppleSignInButton::Clicked() {
  AppleSignInService& service = AppleSignInService::Instance();
  // Here no flow begins, so no FinishEvent follows the tap.
  if (service.IsLoggedInToApple() && IsAccountKnown()) return Log::Info("[AppleSignInButton] LogOut");
  Log::Info("[AppleSignInButton] LogIn");
  // Set before the service is asked, so that an answer that comes at once already finds a flow to
  // end.
  isLoggingFlow = true;
  if (service.IsInitialized) return service.LoginWithAppleId();
  Log::Info("[AppleSignInButton] Initializing AppleSignInService");
  service.Init();
}

void AppleSignInButton::HandleAppleSignInCredentialAuthorized(const std::string& userId) {
  // The first credential finds false and starts Connect; later ones find true and are dropped
  // until Connect resets the flag.
  if (!std::exchange(isConnecting_, true)) Connect(userId);
}

// The id is taken by value, because the coroutine runs on after the handler has returned and a
// reference could dangle.
engine::Task<> AppleSignInButton::Connect(std::string userId) {
  co_await engine::RealSeconds(0.25);
  Log::Info("[ApplerSigninButton] Credentials found!. User Id: " + userId);
  VuvavedSaveService::Instance()->SetAppleUserId(userId);
  Log::Info("[ApplerSigninButton] Apple Id: " + VuvavedSaveService::Record()->appleId);
  // Read before the login, which may replace UserId, so that the two can be compared afterwards.
  const std::string userBefore = FirebaseManager::Instance()->UserId;
  co_await FirebaseManager::Instance()->FirebaseLoginIOS();
  if (!IsAccountKnown()) {
    // The next tap asks again.
    VuvavedSaveService::Instance()->Save(false);
    isConnecting_ = false;
    EndFlow(false, "The account cannot be reached.");
    co_return setButtonState(NotConnected, true);
  }
  const bool isSameUser = FirebaseManager::Instance()->UserId == userBefore;
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  // If the login turned user A into B, a record that still carries A loses that id and its notes
  // of past syncs. A record with another id is left alone.
  if (!isSameUser && record.firebaseId == userBefore) {
    record.firebaseId.clear();
    record.device.ForgetSyncs();
  }
  // ChangeUser runs only for a different user. If it fails, the flow ends here as failed but the
  // sync below still starts; its callback then finds isLoggingFlow false in EndFlow, so listeners
  // are not told twice.
  if (!isSameUser && !co_await BackendLogin::Instance()->ChangeUser())
    EndFlow(false, "The account's game cannot be reached.");
  // What was saved for the cloud meanwhile may be on its way. Without a login the sync is made up for.
  co_await engine::Until([] { return !VuvavedSaveService::Instance()->isSyncingPlayerData; });
  // The button may be gone when the sync answers, so the callback holds a Ref and tests it before
  // use.
  VuvavedSaveService::Instance()->SyncPlayerData(
      [self = engine::Ref(this)](bool success, const std::string& message) {
        if (self) self->EndFlow(success, message);
      });
  VuvavedSaveService::Instance()->Save(false);
  isConnecting_ = false;
  // Shown once the sync has been started, without waiting for its result.
  setButtonState(Connected, true);
}

void AppleSignInButton::HandleAppleSignInCredentialNotFound() {
  Log::Warning("[ApplerSigninButton] Credentials not found.");
  GiveUp();
}

void AppleSignInButton::HandleAppleSignInCredentialError(const online::AppleError& error) {
  Log::Error("[ApplerSigninButton] Credentials error: " + error.localizedDescription + ". " +
             error.localizedFailureReason);
  GiveUp();
}

void AppleSignInButton::HandleAppleSignInCredentialRevoked(const std::string& userId) {
  Log::Warning("[AppleSigninButton] Credentials revoked for user: " + userId);
  GiveUp();
  engine::World::Instance().LoadScene(engine::World::Instance().ActiveSceneName());
}

void AppleSignInButton::GiveUp() {
  EndFlow(false, "");
  setButtonState(NotConnected, true);
}

void AppleSignInButton::EndFlow(bool success, const std::string& message) {
  // Without a flow begun by a tap nobody is told, and a second call for the same flow does
  // nothing.
  if (!std::exchange(isLoggingFlow, false)) return;
  // A disabled button does here the removal that OnDisable put off; an enabled one keeps listening
  // for the next answer.
  if (!IsActiveAndEnabled()) Listen(false);
  FinishEvent(success, message);
}

// --- the game's ---

ENGINE_COMPONENT(VuvavedAppleSignInButton);

void VuvavedAppleSignInButton::Fields(engine::Fields& f) {
  AppleSignInButton::Fields(f);
  f("notConnectedKey", notConnectedKey);
  f("connectingKey", connectingKey);
  f("notSupportedKey", notSupportedKey);
  f("logoutKey", logoutKey);
}

void VuvavedAppleSignInButton::OnStart() {
  Object().SetActive(false);
}

std::string VuvavedAppleSignInButton::getLocalizedButtonText(AppleSignInButtonState state) const {
  switch (state) {
    case NotConnected:
      return Localization::GetText(notConnectedKey);
    case Connecting:
      return Localization::GetText(connectingKey);
    case NotSupported:
      return Localization::GetText(notSupportedKey);
    case Connected:
      return logoutKey;
  }
  // Every enumerator has returned above, so only a value outside the enum gets here.
  return {};
}

}  // namespace game
