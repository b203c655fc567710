#include "services/identity/social/FacebookLoginFlowController.h"

#include "account/login/BackendLogin.h"
#include "account/login/FirebaseManager.h"
#include "content/records/QuestEventBus.h"
#include "engine/base/Log.h"
#include "online/identity/client/Identity.h"
#include "online/identity/client/SocialNetwork.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/identity/ConnectReward.h"
#include "ui/popups/NetworkServiceErrorHandler.h"

namespace game {
namespace {

using online::SocialNetwork;

const std::vector<std::string> wumpleDesiredPermissions = {"public_profile", "email", "user_friends"};

// Answers whether it was somebody else's until now, as whom the same player began here.
bool TakeUpGameOf(const std::string& userId) {
  VuvavedPlayerData& record = VuvavedSaveService::Instance()->playerData;
  const std::string before = record.firebaseId;
  const DeviceNotes left = record.device;
  VuvavedSaveService::Instance()->SetFacebookUser(userId);
  if (record.firebaseId == before) return false;
  record.device.BringAlong(left);
  record.firebaseId.clear();
  record.device.ForgetSyncs();
  return true;
}

}  // namespace

void FacebookLoginFlowController::StartFlow() {
  if (!std::exchange(isActive, true)) Login();
}

engine::Task<> FacebookLoginFlowController::Login() {
  SocialNetwork::Answer answer;
  if (SocialNetwork* network = SocialNetwork::Instance())
    answer = co_await network->Login(wumpleDesiredPermissions);
  else
    co_await engine::NextFrame();
  isFacebookLoginSuccessful = answer.outcome == SocialNetwork::Answer::Outcome::Success;
  if (answer.outcome == SocialNetwork::Answer::Outcome::Failed)
    NetworkServiceErrorHandler::CallGenericNoInternetEvent();
  if (!isFacebookLoginSuccessful) co_return EndFlow();
  // The account may have a game of its own on this device, which takes the place of ours. It finds there what
  // we have won.
  const auto isAtRest = [] { return !VuvavedSaveService::Instance()->isSyncingPlayerData; };
  co_await engine::Until(isAtRest);
  VuvavedSaveService::Instance()->SyncPlayerData();
  co_await engine::Until(isAtRest);
  // The back-end hears at the sign-in whose friends and team are the player's now.
  if (TakeUpGameOf(answer.userId)) co_await BackendLogin::Instance()->ChangeUser();
  // What was saved for the cloud meanwhile may be on its way.
  co_await engine::Until(isAtRest);
  OnFacebookLoginSuccess();
}

// The sync may answer at once, and who hears of the end may let go of this flow: no member is used after it.
void FacebookLoginFlowController::OnFacebookLoginSuccess() {
  if (FirebaseManager* manager = FirebaseManager::Instance()) manager->LinkFacebook();
  VuvavedSaveService& saves = *VuvavedSaveService::Instance();
  saves.SyncPlayerData([self = engine::Ref(this)](bool isSuccessful, const std::string&) {
    if (self) self->OnSyncPlayerDataResult(isSuccessful);
  });
  saves.Save(false);
  QuestEventBus::Publish(QuestType::connectToFacebook, 1);
}

engine::Task<> FacebookLoginFlowController::OnSyncPlayerDataResult(bool isSuccessful) {
  if (!isSuccessful) engine::Log::Warning("Syncing Failed.");
  if (isSuccessful && ConnectReward::IsDue()) co_await ConnectReward::Open();
  EndFlow();
}

void FacebookLoginFlowController::EndFlow() {
  isActive = false;
  FinishEvent(*this);
}

}  // namespace game
