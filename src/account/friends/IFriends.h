#pragma once

#include <string>

#include "account/backend/PfModule.h"
#include "account/friends/FriendResults.h"
#include "engine/base/Event.h"

namespace engine {
class InputField;
}

namespace game {

// What the game can do with friends. Every operation returns at once and reports once, to a call-back that
// may be empty. Each event follows the call-back of an operation that has succeeded.
class IFriends {
 public:
  using FriendEvent = engine::Event<const FriendActionResult&>;
  FriendEvent OnFriendAccepted, OnFriendDeclined, OnFriendAdded, OnUserBlock, OnUserUnblock;

  // Takes the executer anew.
  virtual void InitInstance() = 0;
  virtual void GetFriends(OnResult<GetFriendsResult> callback) = 0;
  // The open requests, which stand under `AcceptedFriends` too.
  virtual void GetRequestedFriends(OnResult<GetFriendsResult> callback) = 0;
  virtual void CheckFriendStatus(const std::string& userID, OnResult<IsInFriendsResult> callback) = 0;
  virtual void SendFriendsRequest(const std::string& userID, OnResult<SendFriendsRequestResult> callback) = 0;
  virtual void RemoveFriend(const std::string& userID, OnResult<RemoveFriendResult> callback) = 0;
  virtual void BlockUser(const std::string& userID, OnResult<BlockUserResult> callback) = 0;
  virtual void UnblockUser(const std::string& userID, OnResult<UnblockUserResult> callback) = 0;
  virtual void DeclineFriendRequest(const std::string& userID, OnResult<RemoveFriendResult> callback) = 0;
  virtual void AcceptFriend(const std::string& userID, OnResult<AcceptFriendResult> callback) = 0;
  virtual void ForceAddFriend(const std::string& userID, OnResult<AddFriendResult> callback) = 0;
  // The field holds a player's id.
  virtual void SearchPlayer(const engine::InputField& field, OnResult<SearchPlayerResult> callback) = 0;

 protected:
  ~IFriends() = default;
};

}  // namespace game
