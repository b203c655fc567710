/*
 * Carries out the game's sign-in, sign-out and linking on top of FabAuth and the back-end's
 * client. A login passes its credential down with two call-backs made from the caller's one:
 * LoginTo for success and FailureTo for failure. LoginTo also marks the module as initialized,
 * binds the profile and raises the login event. Linking skips FabAuth and calls the back-end
 * directly, and ways in that aren't offered answer before the call returns.
 */
#include "account/backend/PfAuth.h"

#include "account/backend/FabAuth.h"
#include "account/backend/PfProfile.h"
#include "engine/device/Device.h"
#include "online/backend/client/Backend.h"

namespace game {

using namespace online;

namespace {

void NotOffered(const OnResult<PfLoginResult>& result) {
  if (result) result({.Error = SimpleError::FromTemplate("This way of signing in is not available")});
}

}  // namespace

void PfAuth::Init() {
  // The class name needs its namespace here, because the member of the same name hides it. Logins
  // go through this pointer unchecked, so Init has to come first.
  FabAuth = &FabExecuter::Get<game::FabAuth>();
}

// --- in and out ---

void PfAuth::LoginWithCustomID(const std::string& customID, bool createAccount,
                               OnResult<PfLoginResult> result) {
  // The result is copied into both call-backs and not moved, since either of them may be the one
  // to run.
  if (createAccount) return FabAuth->LoginWithCustomID(customID, LoginTo(result), FailureTo(result));
  FabAuth->LoginWithCustomIDNoAccount(customID, LoginTo(result), FailureTo(result));
}

void PfAuth::LoginWithDeviceID(bool createAccount, OnResult<PfLoginResult> result) {
  // The device's id goes in as a custom id, because FabAuth's own LoginWithDeviceID throws.
  LoginWithCustomID(engine::Device::Instance().id(), createAccount, std::move(result));
}

void PfAuth::LoginWithGoogle(const std::string& serverAuthCode, OnResult<PfLoginResult> result) {
  FabAuth->LoginWithGoogle(serverAuthCode, LoginTo(result), FailureTo(result));
}

void PfAuth::LoginWithPlayFab(const std::string& user, const std::string& password,
                              OnResult<PfLoginResult> result) {
  FabAuth->LoginWithPlayFab(user, password, LoginTo(result), FailureTo(result));
}

void PfAuth::RegisterPlayFabUser(const std::string& user, const std::string& password,
                                 OnResult<PfLoginResult> result) {
  // SuccessTo instead of LoginTo: registering must not set the initialized flag, bind the profile
  // or raise OnLoginEvent.
  FabAuth->RegisterPlayFabUser(user, password, SuccessTo(result), FailureTo(result));
}

// The function returned captures this, so the module has to outlive a pending sign-in.
OnResult<SignInAnswer> PfAuth::LoginTo(OnResult<PfLoginResult> result) {
  return [this, result = std::move(result)](const SignInAnswer& answer) {
    const PfLoginResult login{.IsSuccess = true,
                              .IsNew = answer.newlyCreated,
                              .lastLogin = answer.lastLogin,
                              .PlayerId = answer.playerId,
                              .Result = answer};
    // The flag and the binding come before the call-back and the event, so that code run by either
    // already finds IsInitialized true and the profile bound.
    isInitialized_ = true;
    Get<PfProfile>().Bind();
    if (result) result(login);
    OnLoginEvent(login);
  };
}

void PfAuth::Logout(OnResult<PfLogoutResult> result) {
  FabAuth->Logout();
  LogoutProcces();
  const PfLogoutResult logout{.IsSuccess = true};
  // Listeners hear of it before the caller does, the reverse of a login. The result's PlayerId
  // stays empty.
  OnLogoutEvent(logout);
  if (result) result(logout);
}

void PfAuth::InitWithApple(OnResult<AppleAuthResult> success) {
  if (success) success({});
}

void PfAuth::InitWithGoogle(OnResult<bool> success) {
  if (success) success(false);
}

void PfAuth::LoginWithApple(const std::string&, OnResult<PfLoginResult> result) {
  NotOffered(result);
}

void PfAuth::LoginWithFacebook(const std::string&, OnResult<PfLoginResult> result) {
  NotOffered(result);
}

// --- linking ---

void PfAuth::LinkAppleAccount(Credential request, OnResult<PfLinkResult> onSuccess) {
  Link(CredentialKind::Apple, std::move(request), std::move(onSuccess));
}

void PfAuth::LinkGoogleAccount(Credential request, OnResult<PfLinkResult> onSuccess) {
  Link(CredentialKind::GamesPlatform, std::move(request), std::move(onSuccess));
}

void PfAuth::LinkCustomID(Credential request, OnResult<PfLinkResult> onSuccess) {
  Link(CredentialKind::CustomId, std::move(request), std::move(onSuccess));
}

void PfAuth::LinkFacebookAccount(Credential request, OnResult<PfLinkResult> onSuccess) {
  Link(CredentialKind::Social, std::move(request), std::move(onSuccess));
}

void PfAuth::Link(CredentialKind kind, Credential request, OnResult<PfLinkResult> result) {
  // Overwrites whatever kind the caller had set, so the method chosen decides it.
  request.kind = kind;
  Backend::Instance().Call(calls::kLink, request, SuccessTo(result), [result](const BackendError&) {
    if (result) result({});
  });
}

void PfAuth::UnlinkFacebook(OnResult<bool> onLogout) {
  // The lambdas below call onLogout without testing it, so an empty one has to be dealt with here.
  if (!onLogout) return FabAuth->UnlinkFacebook({}, {});
  FabAuth->UnlinkFacebook([onLogout](const Nothing&) { onLogout(true); },
                          [onLogout](const BackendError&) { onLogout(false); });
}

}  // namespace game
