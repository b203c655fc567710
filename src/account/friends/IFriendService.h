/*
 * Declares what the rest of the game may ask about friends, without showing the module or the
 * server calls behind it. Each operation hands its outcome to the call-back, in a result whose
 * IsSuccess has to be read first.
 */
#pragma once

#include <string>

#include "account/backend/PfModule.h"
#include "account/friends/FriendResults.h"

namespace engine {
class InputField;
}

namespace game {

// The player's friends, in the ServiceLocator. PfFriends tells what each operation does.
class IFriendService {
 public:
  // Public and virtual, unlike that of IFriends, so the service can be owned and deleted through
  // this interface.
  virtual ~IFriendService() = default;

  virtual void GetFriends(OnResult<GetFriendsResult> callback) = 0;
  virtual void GetRequestedFriends(OnResult<GetFriendsResult> callback) = 0;
  virtual void CheckFriendStatus(const std::string& userID, OnResult<IsInFriendsResult> callback) = 0;
  virtual void SendFriendRequest(const std::string& userID, OnResult<SendFriendsRequestResult> callback) = 0;
  virtual void RemoveFriend(const std::string& userID, OnResult<RemoveFriendResult> callback) = 0;
  virtual void BlockFriend(const std::string& userID, OnResult<BlockUserResult> callback) = 0;
  virtual void UnblockFriend(const std::string& userID, OnResult<UnblockUserResult> callback) = 0;
  // Reports a RemoveFriendResult because declining is, to the server, the removal of a friend.
  virtual void DeclineFriendRequest(const std::string& userID, OnResult<RemoveFriendResult> callback) = 0;
  virtual void AcceptFriend(const std::string& userID, OnResult<AcceptFriendResult> callback) = 0;
  virtual void ForceAddFriend(const std::string& userID, OnResult<AddFriendResult> callback) = 0;
  virtual void SearchPlayer(const engine::InputField& field, OnResult<SearchPlayerResult> callback) = 0;
};

}  // namespace game
