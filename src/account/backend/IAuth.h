#pragma once

#include <optional>
#include <string>

#include "account/backend/PfModule.h"
#include "engine/base/Event.h"
#include "online/backend/BackendRecords.h"

namespace game {

struct PfLoginResult {
  bool IsSuccess = false;
  // This sign-in made the account.
  bool IsNew = false;
  std::optional<engine::DateTime> lastLogin;
  std::string PlayerId;
  std::optional<online::SignInAnswer> Result;
  SimpleError Error;
  online::TextMap ProfileData;
};

struct PfLogoutResult {
  bool IsSuccess = false;
  std::string PlayerId;
  SimpleError Error;
};

struct PfLinkResult {
  bool IsSuccess = false;
  // Stays empty, also when the link is refused.
  SimpleError Error;
};

struct AppleAuthResult {
  bool IsSuccess = false;
  std::string AppleUserId;
  std::string AppleUserCredential;
  std::string IdentityToken;
};

// Signs the player in to the back-end, and out. Every operation calls back once.
class IAuth {
 public:
  // After the call-back of a sign-in that succeeded.
  engine::Event<const PfLoginResult&> OnLoginEvent;
  engine::Event<const PfLogoutResult&> OnLogoutEvent;

  // From the first sign-in on, also after signing out.
  virtual bool IsInitialized() const = 0;

  virtual void LoginWithCustomID(const std::string& customID, bool createAccount,
                                 OnResult<PfLoginResult> result = {}) = 0;
  virtual void LoginWithDeviceID(bool createAccount, OnResult<PfLoginResult> result = {}) = 0;
  virtual void LoginWithGoogle(const std::string& serverAuthCode, OnResult<PfLoginResult> result = {}) = 0;
  virtual void LoginWithPlayFab(const std::string& user, const std::string& password,
                                OnResult<PfLoginResult> result = {}) = 0;
  // Makes the account; it doesn't count as a sign-in.
  virtual void RegisterPlayFabUser(const std::string& user, const std::string& password,
                                   OnResult<PfLoginResult> result = {}) = 0;
  virtual void Logout(OnResult<PfLogoutResult> result = {}) = 0;

  // The game doesn't offer these four: they fail at once.
  virtual void InitWithApple(OnResult<AppleAuthResult> success) = 0;
  virtual void InitWithGoogle(OnResult<bool> success) = 0;
  virtual void LoginWithApple(const std::string& token, OnResult<PfLoginResult> result = {}) = 0;
  virtual void LoginWithFacebook(const std::string& accessToken, OnResult<PfLoginResult> result = {}) = 0;

  // Further ways into the signed-in account. The operation says of which kind the credential is.
  virtual void LinkAppleAccount(online::Credential request, OnResult<PfLinkResult> onSuccess = {}) = 0;
  virtual void LinkGoogleAccount(online::Credential request, OnResult<PfLinkResult> onSuccess = {}) = 0;
  virtual void LinkCustomID(online::Credential request, OnResult<PfLinkResult> onSuccess = {}) = 0;
  virtual void LinkFacebookAccount(online::Credential request, OnResult<PfLinkResult> onSuccess = {}) = 0;
  virtual void UnlinkFacebook(OnResult<bool> onLogout = {}) = 0;

 protected:
  virtual ~IAuth() = default;
};

}  // namespace game
