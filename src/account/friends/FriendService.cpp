/*
 * Puts the friends module behind the service interface. The constructor binds the module, loads
 * the resource through which authored objects reach the service, takes the executer and subscribes
 * the log to the module's events. After that each operation goes straight to pfFriends, which
 * reports to the caller's call-back and then raises the events that are logged here.
 */
#include "account/friends/FriendService.h"

#include "account/friends/PfFriends.h"
#include "engine/objects/GameObject.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"

namespace game {

ENGINE_COMPONENT(FriendPresenter);

FriendService::FriendService(std::shared_ptr<ILeaderboard> leaderboardService)
    : pfFriends(PfModule::Get<PfFriends>()), LeaderboardService(std::move(leaderboardService)) {
  CreateInstance();
  Init();
}

void FriendService::CreateInstance() {
  presenter_ = engine::Load<engine::Template>("FriendService");
  // Without the resource or its FriendPresenter the service still works; only authored objects
  // have no way to it.
  if (auto* presenter = presenter_ ? presenter_->Root().Get<FriendPresenter>() : nullptr)
    presenter->Init(this);
}

void FriendService::Init() {
  // Comes before any operation is forwarded, because PfFriends calls through the executer pointer
  // without testing it.
  pfFriends.InitInstance();
  auto log = [this](engine::Event<const FriendActionResult&>& event, std::string what) {
    // The handler holds its own copy of the prefix, since it runs after this function has
    // returned.
    event.Add(this, [what](const FriendActionResult& result) {
      LogIt::Log("[FriendService] " + what + result.FriendsID);
    });
  };
  log(pfFriends.OnFriendAccepted, "Friend request accepted: ");
  log(pfFriends.OnFriendDeclined, "Friend request declined: ");
  // Accepting a request logs two lines, the accepted one and then this; a forced add logs only
  // this one.
  log(pfFriends.OnFriendAdded, "New friend added: ");
  log(pfFriends.OnUserBlock, "Blocked user: ");
  log(pfFriends.OnUserUnblock, "Unblocked user: ");
  Initialized = true;
}

void FriendService::GetFriends(OnResult<GetFriendsResult> callback) {
  pfFriends.GetFriends(std::move(callback));
}

void FriendService::GetRequestedFriends(OnResult<GetFriendsResult> callback) {
  pfFriends.GetRequestedFriends(std::move(callback));
}

void FriendService::CheckFriendStatus(const std::string& userID, OnResult<IsInFriendsResult> callback) {
  pfFriends.CheckFriendStatus(userID, std::move(callback));
}

// Raises no event in the module, and neither does RemoveFriend, so these two leave no line in the
// log.
void FriendService::SendFriendRequest(const std::string& userID,
                                      OnResult<SendFriendsRequestResult> callback) {
  pfFriends.SendFriendsRequest(userID, std::move(callback));
}

void FriendService::RemoveFriend(const std::string& userID, OnResult<RemoveFriendResult> callback) {
  pfFriends.RemoveFriend(userID, std::move(callback));
}

void FriendService::BlockFriend(const std::string& userID, OnResult<BlockUserResult> callback) {
  pfFriends.BlockUser(userID, std::move(callback));
}

void FriendService::UnblockFriend(const std::string& userID, OnResult<UnblockUserResult> callback) {
  pfFriends.UnblockUser(userID, std::move(callback));
}

void FriendService::DeclineFriendRequest(const std::string& userID, OnResult<RemoveFriendResult> callback) {
  pfFriends.DeclineFriendRequest(userID, std::move(callback));
}

void FriendService::AcceptFriend(const std::string& userID, OnResult<AcceptFriendResult> callback) {
  pfFriends.AcceptFriend(userID, std::move(callback));
}

void FriendService::ForceAddFriend(const std::string& userID, OnResult<AddFriendResult> callback) {
  pfFriends.ForceAddFriend(userID, std::move(callback));
}

void FriendService::SearchPlayer(const engine::InputField& field, OnResult<SearchPlayerResult> callback) {
  pfFriends.SearchPlayer(field, std::move(callback));
}

}  // namespace game
