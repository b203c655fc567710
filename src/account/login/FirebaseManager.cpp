#include "account/login/FirebaseManager.h"

#include "account/login/AppleSignInService.h"
#include "account/login/BackendLogin.h"
#include "account/login/FbAuth.h"
#include "account/login/GPGSManager.h"
#include "account/login/SignInWithApple.h"
#include "account/players/OwnProfile.h"
#include "account/players/SentRequests.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "online/identity/client/Identity.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

using engine::Log;
using engine::Preferences;
using online::Identity;

constexpr double kApplePatience = 10;
constexpr double kAppleStep = 0.5;
constexpr double kRetryPause = 10;
// The account whose game it is, in the preferences beside the games.
constexpr const char* kPlayerInPlay = "PlayerInPlay";

FbAuth& Auth() {
  return FbModule::Get<FbAuth>();
}

// Each account for games has a game of its own on this device, and a guest's becomes that of the account that
// is found first. Without a network whoever plays goes on with the game that is here.
void TakeUpGameOf(const std::string& userId) {
  VuvavedSaveService* saves = VuvavedSaveService::Instance();
  const std::string account = Identity::Instance()->AccountWith(online::kGamesProvider);
  if (!saves || account.empty()) return;
  VuvavedPlayerData& record = saves->playerData;
  const std::string player = "games/" + account, before = Preferences::GetText(kPlayerInPlay);
  if (player == before && record.firebaseId == userId) return;

  saves->MoveTo(before.empty() ? player : before);
  if (!before.empty() && player != before) {
    const std::string game = record.device.id;
    saves->SetUser(player);
    if (record.device.id == game) saves->ClearLocalPlayerData();
    ForgetSentRequests();
    OwnProfile::Forget();
  }
  // Another server may know the player by another name, and their own game may be further.
  if (record.firebaseId != userId) record.device.ForgetSyncs();
  record.firebaseId = userId;
  Preferences::SetText(kPlayerInPlay, player);
  saves->Save(false);
  Preferences::Save();
}

// Whether the games platform knows a guest, who may have a game elsewhere.
bool MayHaveAnAccount() {
  const GPGSManager* platform = GPGSManager::Instance();
  return platform && platform->IsKnown() && Identity::Instance()->AccountWith(online::kGamesProvider).empty();
}

engine::Task<> FetchGame() {
  if (co_await BackendLogin::Instance()->ChangeUser()) VuvavedSaveService::Instance()->SyncPlayerData();
}

}  // namespace

ENGINE_COMPONENT(FirebaseManager);

OnFbResult FirebaseManager::Calling(void (FirebaseManager::*handler)(const FbLoginResult&)) {
  return [self = engine::Ref(this), handler](const FbLoginResult& result) {
    if (self) (self.Get()->*handler)(result);
  };
}

void FirebaseManager::SignInAnonymous() {
  Auth().SignInAnonymously(Calling(&FirebaseManager::OnLogin));
}

void FirebaseManager::SignInWithGoogle() {
  GPGSManager* platform = GPGSManager::Instance();
  if (!platform) return OnLogin({.ErrorMessage = "There is no games platform."});
  const OnFbResult login = Calling(&FirebaseManager::OnLogin);
  platform->FirebaseSignInWithGoogle([login, before = UserId](const FbLoginResult& result) {
    login(result);
    if (result.IsSuccess && !before.empty() && before != result.UserId) FetchGame();
  });
}

void FirebaseManager::LogInWithApple(OnFbResult result) {
  Auth().SignInWithAppleToken(std::move(result));
}

void FirebaseManager::LinkApple() {
  Auth().LinkAppleAccount(Calling(&FirebaseManager::OnLink));
}

void FirebaseManager::Logout() {
  Auth().AppleLogout();
}

void FirebaseManager::OnLogin(const FbLoginResult& result) {
  if (result.IsSuccess) {
    TakeUpGameOf(result.UserId);
    UserId = result.UserId;
    isLoggedIn = true;
  } else {
    Log::Error("Firebase login failed: " + result.ErrorMessage);
  }
  ++results_;
  if (!signInLater_ && (UserId.empty() || MayHaveAnAccount())) signInLater_ = StartRoutine(SignInLater());
  OnLoggedIn(result);
}

// Without an identity there is neither a cloud copy nor a team, and as an anonymous user a player whom the
// games platform knows has another game on each device.
engine::Routine FirebaseManager::SignInLater() {
  while (UserId.empty() || MayHaveAnAccount()) {
    co_await engine::RealSeconds(kRetryPause);
    co_await engine::Until([] { return engine::Device::Instance().isOnline(); });
    int resultsBefore = results_;
    const auto hasResult = [&] { return results_ != resultsBefore; };
    if (MayHaveAnAccount() && co_await GPGSManager::Instance()->RenewCode()) {
      SignInWithGoogle();
      co_await engine::Until(hasResult);
    }
    if (!UserId.empty()) continue;
    resultsBefore = results_;
    SignInAnonymous();
    co_await engine::Until(hasResult);
  }
}

void FirebaseManager::OnLink(const FbLinkingResult& result) {
  if (result.IsSuccess) UserId = result.UserId;
  OnLinkEvent(result);
}

// --- with Apple ---

engine::Task<> FirebaseManager::FirebaseLoginIOS() {
  co_await engine::NextFrame();
  const int resultsBefore = results_;
  BeginAppleLogin();
  for (double waited = 0; results_ == resultsBefore && waited < kApplePatience; waited += kAppleStep)
    co_await engine::RealSeconds(kAppleStep);
  if (results_ == resultsBefore) SignInAnonymous();
  while (results_ == resultsBefore) co_await engine::RealSeconds(kAppleStep);
}

void FirebaseManager::BeginAppleLogin() {
  VuvavedSaveService* saves = VuvavedSaveService::Instance();
  if (!saves || !saves->IsEnabled()) return;
  if (!saves->playerData.appleId.empty()) return LogInWithApple(Calling(&FirebaseManager::OnAppleLogin));
  Log::Info("Firebase login failed: Apple ID is empty");
  SignInAnonymous();
}

void FirebaseManager::OnAppleLogin(const FbLoginResult& result) {
  if (result.IsSuccess) return OnLogin(result);
  CheckLoginWithAppleFailed(true, result);
}

void FirebaseManager::CheckLoginWithAppleFailed(bool tryAgain, const FbLoginResult& result) {
  Log::Warning("Firebase login failed: " + result.ErrorMessage);
  Log::Info(std::string("Trying to login again... ") + (tryAgain ? "True" : "False"));
  if (!tryAgain || result.ErrorMessage.find("Duplicate credential received") == std::string::npos)
    return SignInAnonymous();
  // A token signs in once; without the kept one, the service fetches the next.
  Log::Info("Duplicate credential.");
  SignInWithApple::RevokeKeptCredentials();
  Log::Info("Credentials revoked.");
  Log::Info("Retrying.");
  AppleSignInService::Instance().Init(true);
}

}  // namespace game
