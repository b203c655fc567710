#include "services/identity/GPGSManager.h"

#include "engine/device/Device.h"
#include "engine/graphs/StateGraph.h"
#include "online/identity/client/GamesPlatform.h"
#include "online/identity/client/Identity.h"
#include "services/identity/FbAuth.h"
#include "services/identity/FirebaseManager.h"

namespace game {
namespace {

using online::GamesPlatform;

// Longer than a call that gets no answer, and shorter than the title waits.
constexpr double kPatience = 10;
constexpr double kPauseBetweenTries = 1;

}  // namespace

ENGINE_COMPONENT(GPGSManager);

void GPGSManager::SignInWithGoogle() {
  StartRoutine(SignIn());
}

engine::Routine GPGSManager::SignIn() {
  patienceEnd_ = engine::Time::Real() + kPatience;
  GamesPlatform* platform = GamesPlatform::Instance();
  isKnown_ = platform && co_await platform->Authenticate() == GamesPlatform::Status::Success;
  const online::Identity* identity = online::Identity::Instance();
  isNew_ = isKnown_ && identity && !identity->Knows(online::kGamesProvider, platform->PlayerId());
  while (isKnown_ && !co_await RenewCode() && MayTryAgain()) co_await engine::RealSeconds(kPauseBetweenTries);
  if (!authCode.empty()) co_return engine::StateGraph::Broadcast("OnGPGSLogged");
  if (FirebaseManager* manager = FirebaseManager::Instance()) manager->SignInAnonymous();
}

engine::Task<bool> GPGSManager::RenewCode() {
  authCode.clear();
  if (isKnown_) authCode = co_await GamesPlatform::Instance()->RequestServerSideAccess();
  co_return !authCode.empty();
}

void GPGSManager::FirebaseSignInWithGoogle(OnFbResult result) {
  SignInWithCode(std::move(result));
}

// Each time with a new code: the last one may be used up though its answer was lost.
engine::Task<> GPGSManager::SignInWithCode(OnFbResult result) {
  for (;;) {
    engine::TaskSource<FbLoginResult> answer;
    FbModule::Get<FbAuth>().SignInWithGamesCode(authCode,
                                                [answer](const FbLoginResult& login) { answer.Set(login); });
    const FbLoginResult login = co_await answer.GetTask();
    // Only who is new is refused for want of room.
    const bool isNewcomer = login.ErrorMessage.starts_with("StorageFull");
    if (login.IsSuccess || isNewcomer || !MayTryAgain()) co_return result(login);
    co_await engine::RealSeconds(kPauseBetweenTries);
    co_await RenewCode();
  }
}

bool GPGSManager::MayTryAgain() const {
  return isNew_ && engine::Device::Instance().isOnline() && engine::Time::Real() < patienceEnd_;
}

}  // namespace game
