/*
 * Asks the games platform who plays, and trades its code for a sign-in with the identity service.
 * A known player is first announced to the state graphs, and the code is used when
 * FirebaseSignInWithGoogle is called; anybody else is signed in anonymously at once. RenewCode
 * fills authCode and TryCode empties it, so a second try has to fetch a fresh one.
 */
#include "account/login/GPGSManager.h"

#include "account/login/FbAuth.h"
#include "account/login/FirebaseManager.h"
#include "engine/device/Device.h"
#include "engine/graphs/StateGraph.h"
#include "online/identity/client/GamesPlatform.h"
#include "online/identity/client/Identity.h"

namespace game {
namespace {

using online::GamesPlatform;

constexpr double kPauseBeforeSecondTry = 1;

}  // namespace

ENGINE_COMPONENT(GPGSManager);

void GPGSManager::SignInWithGoogle() {
  StartRoutine(SignIn());
}

engine::Routine GPGSManager::SignIn() {
  GamesPlatform* platform = GamesPlatform::Instance();
  isKnown_ = platform && co_await platform->Authenticate() == GamesPlatform::Status::Success;
  if (isKnown_) co_return engine::StateGraph::Broadcast("OnGPGSLogged");
  if (FirebaseManager* manager = FirebaseManager::Instance()) manager->SignInAnonymous();
}

engine::Task<bool> GPGSManager::RenewCode() {
  // Cleared first, so that an unknown player or an empty answer gives false and leaves no old code
  // behind.
  authCode.clear();
  if (isKnown_) authCode = co_await GamesPlatform::Instance()->RequestServerSideAccess();
  co_return !authCode.empty();
}

void GPGSManager::FirebaseSignInWithGoogle(OnFbResult result) {
  SignInWithCode(std::move(result));
}

// On a new device one lost call would begin a new game for somebody who has one.
engine::Task<> GPGSManager::SignInWithCode(OnFbResult result) {
  const online::Identity* identity = online::Identity::Instance();
  // Read before the first try, since a sign-in may change who the current user is.
  const bool isNewDevice = identity && identity->CurrentUserId().empty();
  FbLoginResult login = co_await TryCode();
  if (!login.IsSuccess && isNewDevice) {
    co_await engine::RealSeconds(kPauseBeforeSecondTry);
    login = co_await TryCode();
  }
  result(login);
}

engine::Task<FbLoginResult> GPGSManager::TryCode() {
  // If this brings no code either, the empty one is still sent: FbAuth calls back whatever is
  // missing, so the wait below ends.
  if (authCode.empty()) co_await RenewCode();
  engine::TaskSource<FbLoginResult> answer;
  // It may be used up though its answer is lost.
  FbModule::Get<FbAuth>().SignInWithGamesCode(std::exchange(authCode, {}),
                                              [answer](const FbLoginResult& login) { answer.Set(login); });
  co_return co_await answer.GetTask();
}

}  // namespace game
