#include "account/login/BackendLogin.h"

#include "account/backend/PfAuth.h"
#include "account/login/FirebaseManager.h"
#include "online/backend/client/Backend.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/screens/AnswerOf.h"

namespace game {
namespace {

// The player waits for the second try, which is often all that a moment without a network takes.
constexpr double kFirstPause = 1;
constexpr double kPause = 30;

std::string IdentityUserId() {
  return FirebaseManager::Instance() ? FirebaseManager::Instance()->UserId : "";
}

bool IsLoggedIn() {
  return online::Backend::Instance().IsLoggedIn();
}

}  // namespace

ENGINE_COMPONENT(BackendLogin);

void BackendLogin::OnCreate() {
  if (!Instance()) SetInstance(this);
}

void BackendLogin::Begin() {
  if (!isUnderWay_) Start();
}

void BackendLogin::Start() {
  login_.Stop();
  login_ = StartRoutine(LogIn());
}

// The identity service may answer after the title has stopped waiting for it, and the back-end later still.
engine::Routine BackendLogin::LogIn() {
  co_await engine::Until([] { return !IdentityUserId().empty(); });
  ChooseRow();
  for (bool isFirst = true; !IsLoggedIn(); isFirst = false) {
    isUnderWay_ = true;
    const auto login = co_await AnswerOf<PfLoginResult>([](auto done) {
      PfModule::Get<PfAuth>().LoginWithCustomID(IdentityUserId(), true, done);
    });
    isUnderWay_ = isFirst && !login.IsSuccess;
    if (login.IsSuccess) backendPlayerId_ = login.PlayerId;
    ChooseRow();
    if (!IsLoggedIn()) co_await engine::RealSeconds(isFirst ? kFirstPause : kPause);
  }
}

engine::Task<bool> BackendLogin::ChangeUser() {
  PfModule::Get<PfAuth>().Logout();
  backendPlayerId_.clear();
  // The answer to a login that is on its way is a failure now, and that attempt's.
  co_await engine::Until([this] { return !isUnderWay_; });
  Start();
  co_await engine::Until([this] { return !isUnderWay_; });
  co_return IsLoggedIn();
}

void BackendLogin::SetRowByBackendId(bool isByBackendId) {
  isRowByBackendId_ = isByBackendId;
  ChooseRow();
}

void BackendLogin::ChooseRow() {
  const std::string id = isRowByBackendId_ && !backendPlayerId_.empty() ? backendPlayerId_ : IdentityUserId();
  if (VuvavedSaveService::Instance() && !id.empty()) VuvavedSaveService::Instance()->playFabId = id;
}

}  // namespace game
