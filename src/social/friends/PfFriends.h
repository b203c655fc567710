#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "playerdata/backend/PfModule.h"
#include "social/friends/FriendResults.h"

namespace engine {
class InputField;
}

namespace game {

// The player's friends on the back-end. It keeps nothing: each call reads the list anew. An event follows the
// call-back of an operation that has succeeded.
class PfFriends : public PfModule {
 public:
  using FriendEvent = engine::Event<const FriendActionResult&>;
  FriendEvent OnFriendAccepted, OnFriendDeclined, OnFriendAdded, OnUserBlock, OnUserUnblock;

  void GetFriends(OnResult<GetFriendsResult> callback);
  // The open requests, which stand under `AcceptedFriends` too.
  void GetRequestedFriends(OnResult<GetFriendsResult> callback);
  void CheckFriendStatus(const std::string& userID, OnResult<IsInFriendsResult> callback);
  void SendFriendsRequest(const std::string& userID, OnResult<SendFriendsRequestResult> callback);
  void RemoveFriend(const std::string& userID, OnResult<RemoveFriendResult> callback);
  void BlockUser(const std::string& userID, OnResult<BlockUserResult> callback);
  void UnblockUser(const std::string& userID, OnResult<UnblockUserResult> callback);
  void DeclineFriendRequest(const std::string& userID, OnResult<RemoveFriendResult> callback);
  void AcceptFriend(const std::string& userID, OnResult<AcceptFriendResult> callback);
  void ForceAddFriend(const std::string& userID, OnResult<AddFriendResult> callback);
  // The field holds a player's id.
  void SearchPlayer(const engine::InputField& field, OnResult<SearchPlayerResult> callback);

 private:
  template <class Operation>
  void Change(Operation operation, const std::string& userID, OnResult<FriendActionResult> callback,
              std::vector<FriendEvent*> events = {});
};

}  // namespace game
