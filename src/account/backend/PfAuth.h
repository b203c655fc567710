/*
 * Declares the module through which the game signs in, signs out and links further credentials. It
 * implements IAuth by handing logins to an IFabAuth, which Init must have looked up before. A
 * successful login sets the flag behind IsInitialized, which code elsewhere can poll.
 */
#pragma once

#include "account/backend/IAuth.h"

namespace game {

// Declared by name only, which keeps the lower layer's header out of the files that include this
// one.
class IFabAuth;

// The start-up signs in here with the identity user's id, and the title waits for IsInitialized.
class PfAuth : public PfModule, public IAuth {
 public:
  bool IsInitialized() const override { return isInitialized_; }

  void LoginWithCustomID(const std::string& customID, bool createAccount,
                         OnResult<PfLoginResult> result = {}) override;
  void LoginWithDeviceID(bool createAccount, OnResult<PfLoginResult> result = {}) override;
  void LoginWithGoogle(const std::string& serverAuthCode, OnResult<PfLoginResult> result = {}) override;
  void LoginWithPlayFab(const std::string& user, const std::string& password,
                        OnResult<PfLoginResult> result = {}) override;
  void RegisterPlayFabUser(const std::string& user, const std::string& password,
                           OnResult<PfLoginResult> result = {}) override;
  void Logout(OnResult<PfLogoutResult> result = {}) override;
  void InitWithApple(OnResult<AppleAuthResult> success) override;
  void InitWithGoogle(OnResult<bool> success) override;
  void LoginWithApple(const std::string& token, OnResult<PfLoginResult> result = {}) override;
  void LoginWithFacebook(const std::string& accessToken, OnResult<PfLoginResult> result = {}) override;
  void LinkAppleAccount(online::Credential request, OnResult<PfLinkResult> onSuccess = {}) override;
  void LinkGoogleAccount(online::Credential request, OnResult<PfLinkResult> onSuccess = {}) override;
  void LinkCustomID(online::Credential request, OnResult<PfLinkResult> onSuccess = {}) override;
  void LinkFacebookAccount(online::Credential request, OnResult<PfLinkResult> onSuccess = {}) override;
  void UnlinkFacebook(OnResult<bool> onLogout = {}) override;

 protected:
  void Init() override;

 private:
  // Wraps the caller's call-back with the steps that follow each successful login; registering
  // doesn't use it.
  OnResult<online::SignInAnswer> LoginTo(OnResult<PfLoginResult> result);
  // Static because it uses no state of the module: the kind, the credential and the call-back are
  // all it needs.
  static void Link(online::CredentialKind kind, online::Credential request, OnResult<PfLinkResult> result);

  IFabAuth* FabAuth = nullptr;
  // Set by the first successful login and not cleared by Logout, so it doesn't tell whether
  // somebody is signed in now.
  bool isInitialized_ = false;
};

}  // namespace game
