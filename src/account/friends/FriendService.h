#pragma once

#include <memory>

#include "account/friends/IFriendService.h"
#include "engine/objects/Component.h"

namespace game {

class IFriends;
class ILeaderboard;

// Hands each operation to the friends module, and logs how friendships change.
class FriendService : public IFriendService, public engine::Trackable {
 public:
  explicit FriendService(std::shared_ptr<ILeaderboard> leaderboardService);

  bool Initialized = false;

  void GetFriends(OnResult<GetFriendsResult> callback) override;
  void GetRequestedFriends(OnResult<GetFriendsResult> callback) override;
  void CheckFriendStatus(const std::string& userID, OnResult<IsInFriendsResult> callback) override;
  void SendFriendRequest(const std::string& userID, OnResult<SendFriendsRequestResult> callback) override;
  void RemoveFriend(const std::string& userID, OnResult<RemoveFriendResult> callback) override;
  void BlockFriend(const std::string& userID, OnResult<BlockUserResult> callback) override;
  void UnblockFriend(const std::string& userID, OnResult<UnblockUserResult> callback) override;
  void DeclineFriendRequest(const std::string& userID, OnResult<RemoveFriendResult> callback) override;
  void AcceptFriend(const std::string& userID, OnResult<AcceptFriendResult> callback) override;
  void ForceAddFriend(const std::string& userID, OnResult<AddFriendResult> callback) override;
  void SearchPlayer(const engine::InputField& field, OnResult<SearchPlayerResult> callback) override;

 private:
  void CreateInstance();
  void Init();

  IFriends& pfFriends;
  std::shared_ptr<ILeaderboard> LeaderboardService;
  // The resource stays loaded, so that it keeps the service.
  std::shared_ptr<engine::Template> presenter_;
};

// On the resource "FriendService": the way to the service for what is authored.
class FriendPresenter : public engine::Component {
 public:
  void Init(IFriendService* friendService) { _friendService = friendService; }

  IFriendService* _friendService = nullptr;
};

}  // namespace game
