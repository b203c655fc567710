/*
 * Signs the player in to the identity service in several ways, links an Apple account and signs
 * out again. Each sign-in first checks what it needs, then passes the service's task to Report,
 * which waits for it and turns its outcome into one result for the call-back. The games and Apple
 * ways wrap that call-back in SharingUserId, so a success also updates the shared
 * FirebaseSignInAction::firebaseId; anonymous and custom-token sign-ins leave that id alone.
 */
#include "account/login/FbAuth.h"

#include "account/login/FirebaseManager.h"
#include "account/login/SignInActions.h"
#include "account/login/SignInWithApple.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "online/identity/client/Identity.h"

namespace game {
namespace {

using online::Identity;
using online::IdentityAnswer;

constexpr const char* kNoAppleData = "No Apple sign-in is kept on this device.";
constexpr const char* kNoSocialAccount = "The social account is not used for signing in.";

void Fail(const OnFbResult& callback, std::string message) {
  if (callback) callback({.ErrorMessage = std::move(message)});
}

// On null the failure has already been reported, so the caller just returns and must not report
// again.
Identity* ServiceOrFail(const OnFbResult& callback) {
  Identity* identity = Identity::Instance();
  if (!identity) Fail(callback, "There is no identity service.");
  return identity;
}

// Takes its parameters by value because it is a coroutine: it goes on after the caller has
// returned, when references to the caller's variables would dangle.
engine::Task<> Report(engine::Task<IdentityAnswer> call, std::string cancelMessage, OnFbResult callback) {
  const IdentityAnswer answer = co_await call;
  if (answer.outcome == IdentityAnswer::Outcome::Cancelled) co_return Fail(callback, cancelMessage);
  if (answer.outcome == IdentityAnswer::Outcome::Faulted) co_return Fail(callback, answer.error);
  if (callback) callback({.IsSuccess = true, .UserId = answer.userId});
}

OnFbResult SharingUserId(OnFbResult callback) {
  return [callback = std::move(callback)](const FbLoginResult& result) {
    // Stored before the call-back runs, so that it can already read the new id there. A failure
    // leaves the former id in place.
    if (result.IsSuccess) *FirebaseSignInAction::firebaseId = result.UserId;
    if (callback) callback(result);
  };
}

// Gives nothing unless both the identity token and the authorization code are kept, although only
// the token goes into the credential.
std::optional<online::IdentityCredential> AppleCredential() {
  const std::optional<SignInWithAppleData> data = SignInWithApple::SignInData();
  if (!data || !data->identityToken || !data->authorizationCode) return std::nullopt;
  return online::IdentityCredential{online::kAppleProvider, engine::ToText(*data->identityToken)};
}

}  // namespace

void FbAuth::SignInAnonymously(OnFbResult callback) {
  Identity* identity = ServiceOrFail(callback);
  if (!identity) return;
  // A user who is already signed in is kept and reported at once, before this returns; the service
  // is asked only when there is none.
  if (identity->CurrentUserId().empty())
    Report(identity->SignInAnonymously(), "SignInAnonymouslyAsync was canceled.", std::move(callback));
  else if (callback)
    callback({.IsSuccess = true, .UserId = identity->CurrentUserId()});
}

void FbAuth::SignInWithGamesCode(const std::string& authCode, OnFbResult callback) {
  // An empty code fails here, without a request to the service.
  if (authCode.empty()) return Fail(callback, "The games platform has given no code.");
  Identity* identity = ServiceOrFail(callback);
  if (!identity) return;
  Report(identity->SignInWithCredential({.provider = online::kGamesProvider, .token = authCode}),
         "[GOOGLE] SignInWithCredentialAsync was canceled.", SharingUserId(std::move(callback)));
}

void FbAuth::SignInWithAppleToken(OnFbResult callback) {
  const auto credential = AppleCredential();
  if (!credential) return Fail(callback, kNoAppleData);
  if (Identity* identity = ServiceOrFail(callback))
    Report(identity->SignInWithCredential(*credential), "[APPLE] SignInWithCredentialAsync was canceled.",
           SharingUserId(std::move(callback)));
}

void FbAuth::LinkAppleAccount(OnFbResult callback) {
  const auto credential = AppleCredential();
  if (!credential) return Fail(callback, kNoAppleData);
  Identity* identity = ServiceOrFail(callback);
  if (!identity) return;
  // Linking adds the Apple credential to the current user, so there has to be one.
  if (identity->CurrentUserId().empty()) return Fail(callback, "Nobody is signed in.");
  Report(identity->Link(*credential), "[APPLE] LinkWithCredentialAsync was canceled.",
         [report = SharingUserId(std::move(callback))](const FbLinkingResult& result) {
           // Only logs the conflict; the result goes on to the call-back unchanged, as the failure
           // it is.
           if (result.ErrorMessage.find("Already linked") != std::string::npos)
             engine::Log::Info("Already linked, ¿Show conflict window?");
           report(result);
         });
}

void FbAuth::LoginCustomToken(OnFbResult callback) {
  if (Identity* identity = ServiceOrFail(callback))
    Report(identity->SignInWithCustomToken(engine::Device::Instance().id()),
           "SignInWithCustomTokenAsync was canceled.", std::move(callback));
}

// The sign-out has to come before the anonymous sign-in, because SignInAnonymously keeps a user
// who is still signed in. The kept Apple data goes in between, so that the old account is not
// found again.
void FbAuth::AppleLogout() {
  if (Identity* identity = Identity::Instance()) identity->SignOut();
  engine::Preferences::Delete("AppleSignInData");
  SignInWithApple::RevokeKeptCredentials();
  SignInWithApple::DeletePersistedAppleData();
  if (FirebaseManager* manager = FirebaseManager::Instance()) manager->SignInAnonymous();
}

// Fails at once, whether or not there is an identity service, and so does LinkFacebookAccount.
void FbAuth::SignInWithFacebookToken(OnFbResult callback) {
  Fail(callback, kNoSocialAccount);
}

void FbAuth::LinkFacebookAccount(OnFbResult callback) {
  Fail(callback, kNoSocialAccount);
}

}  // namespace game
