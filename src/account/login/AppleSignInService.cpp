/*
 * Finds out whether the player's sign-in with Apple still holds and tells it through static
 * events. Init asks for the state of the kept credentials, and TellState turns the answer into an
 * event; LoginWithAppleId asks the player instead. Both ways end in TellAuthorized, which reads
 * the stored data again and raises either the authorized or the not-found event.
 */
#include "account/login/AppleSignInService.h"

#include "account/login/FirebaseManager.h"
#include "account/login/SignInWithApple.h"
#include "engine/base/Log.h"

namespace game {
namespace {

using State = online::AppleCredentialState;

void TellError(const online::AppleError& error) {
  AppleSignInService::OnCredentialsError(error);
}

// The file may have gone while the platform was asked.
void TellAuthorized() {
  if (const auto data = SignInWithApple::SignInData())
    return AppleSignInService::OnCredentialsAuthorized(data->user);
  AppleSignInService::OnCredentialsNotFound();
}

void TellState(State state) {
  // A transferred credential raises no event and leaves what is kept as it is.
  if (state == State::Transferred) return;
  if (state == State::Authorized) return TellAuthorized();
  SignInWithApple::RevokeKeptCredentials();
  AppleSignInService::OnCredentialsNotFound();
}

void QuickLogin() {
  auto onSuccess = [](const online::AppleAuth::Login&) {
    engine::Log::Info("HandleOnQuickLoginSuccess");
    TellAuthorized();
  };
  SignInWithApple::QuickLoginWithAppleID({}, onSuccess, TellError);
}

}  // namespace

AppleSignInService& AppleSignInService::Instance() {
  static engine::PerRun<AppleSignInService> service;
  return *service;
}

AppleSignInService::AppleSignInService() {
  SignInWithApple::OnCredentialsRevoked.Add(
      this, [](const std::string& message) { OnCredentialsRevoked(message); });
}

void AppleSignInService::Init(bool forceInit) {
  // The flag is set before the check has finished, so a second Init() returns here even while the
  // first is still waiting; Init(true) starts another check.
  if (std::exchange(IsInitialized, true) && !forceInit) return;
  SignInWithApple::Init([] { SignInWithApple::GetCredentialState(TellState, TellError, QuickLogin); });
}

void AppleSignInService::LoginWithAppleId() {
  auto onSuccess = [](const online::AppleAuth::Login&) {
    TellAuthorized();
    // Follows the event, so its handlers have run before the linking starts.
    if (FirebaseManager* manager = FirebaseManager::Instance()) manager->LinkApple();
  };
  SignInWithApple::LoginWithAppleID({.includeEmail = true, .includeFullName = true}, onSuccess, TellError);
}

// Looks only at the stored data; the platform is not asked whether it still holds.
bool AppleSignInService::IsLoggedInToApple() const {
  return SignInWithApple::SignInData().has_value();
}

bool AppleSignInService::IsPlatformSupported() const {
  return SignInWithApple::IsPlatformSupported();
}

}  // namespace game
