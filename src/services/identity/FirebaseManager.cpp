#include "services/identity/FirebaseManager.h"

#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "online/identity/client/GamesPlatform.h"
#include "online/identity/client/Identity.h"
#include "playerdata/login/BackendLogin.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/identity/FbAuth.h"
#include "services/identity/GPGSManager.h"
#include "services/identity/apple/AppleSignInService.h"
#include "services/identity/apple/SignInWithApple.h"
#include "social/players/OwnProfile.h"

namespace game {
namespace {

using engine::Log;
using online::GamesPlatform;
using online::Identity;

constexpr double kApplePatience = 10;
constexpr double kAppleStep = 0.5;
constexpr double kPause = 10;

FbAuth& Auth() {
  return FbModule::Get<FbAuth>();
}

bool IsSamePlayer(const std::string& userBefore) {
  const Identity& identity = *Identity::Instance();
  return identity.StoodInAs(userBefore) || identity.IsElsewhere(userBefore);
}

// Each player whom the games platform signs in here has a game of their own, from its first moment. Who has
// played without an account, or by a name that this server doesn't know them by, takes that game along.
void TakeUpGameOf(const std::string& userId) {
  VuvavedSaveService* saves = VuvavedSaveService::Instance();
  if (!saves) return;
  const std::string before = saves->playerData.firebaseId;
  const bool hadAccount = saves->UserId() != VuvavedSaveService::anonymousUserId;
  if (hadAccount && (before.empty() || before == userId)) return;
  saves->Save(false);
  const bool isElsewhere = Identity::Instance()->IsElsewhere(before);
  // By which the player before comes back.
  const std::string left = Identity::Instance()->NameNow(before);
  // Whoever has connected a social account has their game under its id, and comes back by their own.
  if (hadAccount && isElsewhere)
    saves->MoveTo(userId);
  else if (hadAccount)
    saves->SaveAs(left);
  saves->SetUser(userId);
  const bool isAnother = hadAccount && !IsSamePlayer(before);
  if (isAnother) VuvavedSaveService::ExchangeCache(left, userId);
  VuvavedPlayerData& record = saves->playerData;
  // Killed on the way to this server, the game still has the name from before.
  if (record.firebaseId != before && IsSamePlayer(record.firebaseId)) return TakeUpGameOf(userId);
  if (record.firebaseId != before || before == userId) return;
  if (isAnother) {
    saves->ClearLocalPlayerData();
  } else if (!before.empty()) {
    record.firebaseId.clear();
    record.device.ForgetSyncs();
    // Each server has a name and a picture of its own, and players of its own.
    if (!isElsewhere) {
      OwnProfile::BringAlong(before, userId);
    }
  }
  record.firebaseId = userId;
  // Their own game may be further.
  saves->metPlayerId.clear();
}

// A killed game must not know the next player, and still have the last one's game.
void SaveNow(VuvavedSaveService& saves) {
  saves.Save(false);
  engine::Preferences::Save();
}

// Before another player signs in, what is nobody's yet becomes that of whoever has played.
void LeaveGameToItsPlayer() {
  const GamesPlatform* platform = GamesPlatform::Instance();
  const Identity* identity = Identity::Instance();
  VuvavedSaveService* saves = VuvavedSaveService::Instance();
  if (!platform || !identity || !saves) return;
  if (!identity->IsAnother(online::kGamesProvider, platform->PlayerId())) return;
  std::string& owner = saves->playerData.firebaseId;
  const bool hasAccount = saves->UserId() != VuvavedSaveService::anonymousUserId;
  if (hasAccount && !owner.empty()) return;
  owner = identity->CurrentUserId();
  if (!hasAccount) saves->SetUser(identity->CurrentUserId());
  SaveNow(*saves);
}

// A guest's game becomes the account's. A server that doesn't know the account goes on with the guest, who
// keeps all that they have there.
bool IsGuest() {
  const GamesPlatform* platform = GamesPlatform::Instance();
  const Identity* identity = Identity::Instance();
  const VuvavedSaveService* saves = VuvavedSaveService::Instance();
  return platform && identity && saves && !identity->CurrentUserId().empty() &&
         !identity->IsAnother(online::kGamesProvider, platform->PlayerId()) &&
         saves->UserId() == VuvavedSaveService::anonymousUserId;
}

bool HasPlayedHere() {
  const GamesPlatform* platform = GamesPlatform::Instance();
  const Identity* identity = Identity::Instance();
  return platform && identity && identity->Knows(online::kGamesProvider, platform->PlayerId());
}

// Where the list of who has played here was lost, only a server can tell whose game this is.
bool IsOwnerForgotten(const Identity& identity, const VuvavedSaveService& saves) {
  return identity.CurrentUserId().empty() && saves.UserId() != VuvavedSaveService::anonymousUserId &&
         !identity.HasLeft(saves.playerData.firebaseId);
}

// The last player here may be another than the one whom the games platform knows.
void ChangePlayer() {
  const GamesPlatform* platform = GamesPlatform::Instance();
  Identity* identity = Identity::Instance();
  VuvavedSaveService* saves = VuvavedSaveService::Instance();
  if (!platform || !identity || !saves || IsOwnerForgotten(*identity, *saves)) return;
  LeaveGameToItsPlayer();
  const bool isNow = identity->ChangeTo(online::kGamesProvider, platform->PlayerId());
  // The game may have been killed after the last change, before it was the new player's.
  const std::string& owner = saves->playerData.firebaseId;
  if (!isNow && !identity->HasLeft(owner) && !IsSamePlayer(owner)) return;
  TakeUpGameOf(identity->CurrentUserId());
  SaveNow(*saves);
}

// Whether the games platform knows the player, who may have a game elsewhere.
bool IsStandIn() {
  const GPGSManager* platform = GPGSManager::Instance();
  const VuvavedSaveService* saves = VuvavedSaveService::Instance();
  return platform && platform->IsKnown() && saves && saves->MayJoinAnAccount();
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
  ChangePlayer();
  Auth().SignInAnonymously([login = Calling(&FirebaseManager::OnLogin)](const FbLoginResult& result) {
    if (result.IsSuccess) ChangePlayer();
    login(result);
  });
}

void FirebaseManager::SignInWithGoogle() {
  GPGSManager* platform = GPGSManager::Instance();
  if (!platform) return OnLogin({.ErrorMessage = "There is no games platform."});
  // The server may know the player by another name, whose game then gets what was won here.
  HasPlayedHere() || IsGuest() ? ChangePlayer() : LeaveGameToItsPlayer();
  const OnFbResult login = Calling(&FirebaseManager::OnLogin);
  platform->FirebaseSignInWithGoogle([login, before = UserId](const FbLoginResult& result) {
    if (result.IsSuccess) TakeUpGameOf(result.UserId);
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
    UserId = result.UserId;
    isLoggedIn = true;
  } else {
    Log::Error("Firebase login failed: " + result.ErrorMessage);
  }
  ++results_;
  if (!signInLater_ && (UserId.empty() || IsStandIn())) signInLater_ = StartRoutine(SignInLater());
  OnLoggedIn(result);
}

// Without an identity there is neither a cloud copy nor a team, and as an anonymous user a player whom the
// games platform knows has another game on each device.
engine::Routine FirebaseManager::SignInLater() {
  while (UserId.empty() || IsStandIn()) {
    co_await engine::RealSeconds(kPause);
    co_await engine::Until([] { return engine::Device::Instance().isOnline(); });
    int resultsBefore = results_;
    const auto hasResult = [&] { return results_ != resultsBefore; };
    if (IsStandIn() && co_await GPGSManager::Instance()->RenewCode()) {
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
