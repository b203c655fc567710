/*
 * Signs players in and out, and fills the caches with what a sign-in brings. The sign-ins that
 * reach the back-end wrap the caller's callback with Caching, whose routine
 * PostRegistrationProccess waits for the title data, starts CacheAccountInfo on the side, waits
 * for the statistics and then reports. Registration skips this and answers the caller directly.
 * Sign-ins can overlap with each other and with Logout, so the routine compares the session with
 * its own answer after waiting, and accountCaching_ holds the caching routine to be stopped.
 */
#include "account/backend/FabAuth.h"

#include <stdexcept>

#include "account/backend/FabAccount.h"
#include "account/backend/PfConstants.h"
#include "account/backend/PfProfile.h"
#include "account/backend/RemoteConfigController.h"
#include "account/friends/PfFriends.h"
#include "account/players/PfUserDataClass.h"
#include "account/players/ProfileCheck.h"
#include "account/teams/PfClan.h"
#include "online/backend/client/Backend.h"

namespace game {

using namespace online;
using engine::Routine;

namespace {

// What the game's own sign-in asks for, and what all others do.
constexpr SignInExtras kWithNameAndTeam{.accountInfo = true,
                                        .userData = true,
                                        .statistics = true,
                                        .profile = ProfileView{.displayName = true, .avatarUrl = true}};
// Without the name and the team, the caching would take them for missing, and replace them.
constexpr SignInExtras kWithBelongings{.accountInfo = true,
                                       .userData = true,
                                       .statistics = true,
                                       .currencies = true,
                                       .profile = ProfileView{.displayName = true, .avatarUrl = true}};

// Tells whether the player of this answer is still the one signed in, which can change during any
// wait. Only the ids are compared: for an answer of A and a session of B it is false, while after
// a second sign-in of A it is still true.
bool IsCurrent(const SignInAnswer& answer) {
  std::optional<SessionContext> session = Backend::Instance().Session();
  return session && session->playerId == answer.context.playerId;
}

// --- the friends ---

void Enter(const std::vector<PfFriendInfo>& friends, std::optional<PfUserDataClass::Friends>& into) {
  // CacheFriends gives all three dictionaries a value before it asks, so one without a value was
  // reset while the answer was on its way, and is not filled again.
  if (!into) return;
  for (const PfFriendInfo& info : friends) (*into)[info.ProfileID] = info;
}

// The dictionaries are emptied before the request, so that the friends of an earlier account are
// gone even if it fails.
void CacheFriends() {
  PfUserDataClass::AcceptedFriendDictionary->emplace();
  PfUserDataClass::RequestedFriendDictionary->emplace();
  PfUserDataClass::NoTagFriendDictionary->emplace();
  PfModule::Get<PfFriends>().GetFriends([](const GetFriendsResult& result) {
    if (!result.IsSuccess) return;
    Enter(result.AcceptedFriends, *PfUserDataClass::AcceptedFriendDictionary);
    Enter(result.RequestedFriends, *PfUserDataClass::RequestedFriendDictionary);
    Enter(result.NoTagFriends, *PfUserDataClass::NoTagFriendDictionary);
  });
}

// --- the statistics, which must agree with the profile on the player's team ---

Routine CachePlayerStatistics(SignInAnswer answer) {
  if (!answer.statistics) co_return;
  PfUserDataClass::CacheStatistics(*answer.statistics);
  if (!PfUserDataClass::Statistics->contains(PfConstants::PlayerIsOnGroupKey)) co_return;

  // The profile's avatar address holds the id of the player's team. With the statistic at 0 and T
  // here, the address is cleared; with 1 and nothing here, the statistics are reset; with 1 and T,
  // the team is looked up first.
  const std::string team = answer.profile ? answer.profile->avatarUrl : "";
  if (PfUserDataClass::GetStatistic(PfConstants::PlayerIsOnGroupKey) != 1) {
    if (!team.empty()) Backend::Instance().Call(calls::kUpdateAvatarUrl, {""}, {}, {}, answer.context);
    co_return;
  }
  if (team.empty()) co_return PfUserDataClass::ResetClanPlayerStatistics();

  engine::TaskSource<ClanLookup> lookup;
  PfUserDataClass::GetClanData(team, [lookup](ClanLookup outcome) { lookup.Set(outcome); });
  const ClanLookup outcome = co_await lookup.GetTask();
  // A team that could not be read may well be there, and who signed in meanwhile keeps theirs.
  if (outcome == ClanLookup::NoSuchClan && IsCurrent(answer)) PfUserDataClass::ResetClanPlayerStatistics();
}

}  // namespace

void FabAuth::Init() {
  PlayfabAccount = &Get<FabAccount>();
}

bool FabAuth::IsLogged() const {
  return Backend::Instance().IsLoggedIn();
}

void FabAuth::LoginWithCustomID(const std::string& id, OnSignIn onSuccess, OnFailed onFailed) {
  SignIn({.credential = {CredentialKind::CustomId, id}, .createAccount = true, .extras = kWithNameAndTeam},
         std::move(onSuccess), std::move(onFailed));
}

void FabAuth::LoginWithDeviceID(const std::string&, OnSignIn, OnFailed) {
  throw std::logic_error("Not implemented: a device signs in with its id as a custom id");
}

void FabAuth::LoginWithCustomIDNoAccount(const std::string& id, OnSignIn onSuccess, OnFailed onFailed) {
  SignIn({{CredentialKind::CustomId, id}, false, kWithBelongings}, std::move(onSuccess), std::move(onFailed));
}

void FabAuth::LoginWithGoogle(const std::string& serverAuthCode, OnSignIn onSuccess, OnFailed onFailed) {
  SignIn({{CredentialKind::GamesPlatform, serverAuthCode}, true, kWithBelongings}, std::move(onSuccess),
         std::move(onFailed));
}

void FabAuth::LoginWithFacebook(const std::string& accessToken, OnSignIn onSuccess, OnFailed onFailed) {
  SignIn({{CredentialKind::Social, accessToken}, false, kWithBelongings}, std::move(onSuccess),
         std::move(onFailed));
}

void FabAuth::LoginWithApple(const std::string& identityToken, OnSignIn onSuccess, OnFailed onFailed) {
  SignIn({.credential = {CredentialKind::Apple, identityToken}, .extras = kWithBelongings},
         std::move(onSuccess), std::move(onFailed));
}

void FabAuth::LoginWithPlayFab(const std::string& user, const std::string& password, OnSignIn onSuccess,
                               OnFailed onFailed) {
  // onFailed is copied and not moved, since it is needed twice: for a sign-in that the back-end
  // refuses, and in Caching for a session that is lost afterwards.
  Backend::Instance().Call(calls::kSignInWithPassword, {user, password, kWithBelongings},
                           Caching(std::move(onSuccess), onFailed), onFailed);
}

void FabAuth::RegisterPlayFabUser(const std::string& user, const std::string& password, OnSignIn onSuccess,
                                  OnFailed onFailed) {
  Backend::Instance().Call(calls::kRegister, {user, password, kWithBelongings}, std::move(onSuccess),
                           std::move(onFailed));
}

void FabAuth::Logout() {
  // Without this the routine could still store the old player's context and friends after the
  // sign-out. PostRegistrationProccess isn't stopped; it finds out through IsCurrent.
  accountCaching_.Stop();
  Backend::Instance().ForgetAllCredentials();
}

void FabAuth::UnlinkFacebook(OnAnswer<Nothing> onSuccess, OnFailed onFailed) {
  Backend::Instance().Call(calls::kUnlink, {CredentialKind::Social}, std::move(onSuccess),
                           std::move(onFailed));
}

void FabAuth::SignIn(const SignInRequest& request, OnSignIn onSuccess, OnFailed onFailed) {
  Backend::Instance().Call(calls::kSignIn, request, Caching(std::move(onSuccess), onFailed), onFailed);
}

IFabAuth::OnSignIn FabAuth::Caching(OnSignIn onSuccess, OnFailed onFailed) {
  return
      [this, onSuccess = std::move(onSuccess), onFailed = std::move(onFailed)](const SignInAnswer& answer) {
        // Uses this when the answer comes, so the FabAuth has to outlive the request.
        engine::StartRoutine(PostRegistrationProccess(answer, onSuccess, onFailed));
      };
}

// Takes its arguments by value, since the routine can outlive the callback that starts it, and
// references would dangle after a wait.
Routine FabAuth::PostRegistrationProccess(SignInAnswer answer, OnSignIn onLogin, OnFailed onFailed) {
  accountCaching_.Stop();
  engine::TaskSource<> titleData;
  PfModule::Get<PfProfile>().GetTitleData(std::vector<std::string>(),
                                          [titleData](const auto&) { titleData.Set(); });
  co_await titleData.GetTask();
  if (IsCurrent(answer)) {
    // Stopped a second time, since another sign-in of the same player can have started its own
    // caching during the wait.
    accountCaching_.Stop();
    // Not awaited, so onLogin isn't held up by the remote configuration. It can therefore be
    // called before the context is stored and the profile checked.
    accountCaching_ = engine::StartRoutine(CacheAccountInfo(answer));
    co_await CachePlayerStatistics(answer);
  }
  // Asked again because the team lookup was a wait too. A sign-in that is no longer current
  // reports a failure, so a caller never gets both callbacks from here.
  if (!IsCurrent(answer)) {
    if (onFailed) onFailed({BackendErrorCode::NoSession, "The player signed out meanwhile"});
  } else if (onLogin) {
    onLogin(answer);
  }
}

Routine FabAuth::CacheAccountInfo(SignInAnswer answer) {
  *PfUserDataClass::AccountInfo = answer.accountInfo;
  *PfUserDataClass::PlayerProfile = answer.profile;
  // A sign-in can be answered before the controller exists, hence both tests. The friend switch
  // below is read from the configuration and has to wait for it.
  co_await engine::Until([] {
    const RemoteConfigController* configuration = RemoteConfigController::Instance();
    return configuration && configuration->IsInitialized();
  });
  if (RemoteConfigController::GetConfigDataFromBool(PfConstants::EnableFriendSystem)) CacheFriends();
  *PfProfile::AuthenticationContext = answer.context;
  co_await CheckProfile();
}

}  // namespace game
