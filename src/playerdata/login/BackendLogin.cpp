/*
 * Signs the player in to the back-end with the identity service's user id and tells the save
 * service which id to use. Begin starts a routine that waits for an identity, sends a login and
 * sleeps until OnAnswer clears isUnderWay_; after a failure it pauses and tries again. ChangeUser
 * logs out, lets a pending answer arrive and runs the same routine anew.
 */
#include "playerdata/login/BackendLogin.h"

#include "online/backend/client/Backend.h"
#include "playerdata/backend/PfAuth.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/identity/FirebaseManager.h"

namespace game {
namespace {

// Seconds of real time between a failed login and the next try.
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

// During the pause after a failure no login is under way, so a call then cuts the pause short and
// tries at once.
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
  while (!IsLoggedIn()) {
    isUnderWay_ = true;
    PfModule::Get<PfAuth>().LoginWithCustomID(IdentityUserId(), true,
                                              [self = engine::Ref(this)](const PfLoginResult& result) {
                                                // The answer may come after this component is gone,
                                                // so the reference is tested first.
                                                if (self) self->OnAnswer(result);
                                              });
    co_await engine::Until([this] { return !isUnderWay_; });
    if (!IsLoggedIn()) co_await engine::RealSeconds(kPause);
  }
}

void BackendLogin::OnAnswer(const PfLoginResult& result) {
  // Cleared on failure too, since LogIn and ChangeUser both wait for it.
  isUnderWay_ = false;
  if (!result.IsSuccess) return;
  backendPlayerId_ = result.PlayerId;
  ChooseRow();
}

engine::Task<bool> BackendLogin::ChangeUser() {
  PfModule::Get<PfAuth>().Logout();
  // Otherwise ChooseRow could still pick the former player's id.
  backendPlayerId_.clear();
  // The answer to a login that is on its way is a failure now, and that attempt's.
  co_await engine::Until([this] { return !isUnderWay_; });
  Start();
  co_await engine::Until([this] { return !isUnderWay_; });
  // This is the result of one attempt. After a failure the routine goes on trying in the
  // background.
  co_return IsLoggedIn();
}

void BackendLogin::SetRowByBackendId(bool isByBackendId) {
  isRowByBackendId_ = isByBackendId;
  ChooseRow();
}

void BackendLogin::ChooseRow() {
  // Until a login has brought the back-end's id, the identity's stands in for it. If both are
  // empty, the save service keeps the id it has.
  const std::string id = isRowByBackendId_ && !backendPlayerId_.empty() ? backendPlayerId_ : IdentityUserId();
  if (VuvavedSaveService::Instance() && !id.empty()) VuvavedSaveService::Instance()->playFabId = id;
}

}  // namespace game
