#pragma once

#include <map>
#include <string>
#include <vector>

#include "account/friends/IFriends.h"
#include "account/players/AvatarIndexes.h"
#include "engine/base/PerRun.h"

namespace game {

class IFabFriends;

// The player's friends on the back-end. It keeps nothing: each call reads the list anew.
class PfFriends : public PfModule, public IFriends {
 public:
  // The pictures that friends, and who asks to be one, have chosen in the game, as of the last reading.
  static inline engine::PerRun<std::map<std::string, AvatarIndexes>> Portraits;

  IFabFriends* FabFriends = nullptr;

  void InitInstance() override { Init(); }
  void GetFriends(OnResult<GetFriendsResult> callback) override;
  void GetRequestedFriends(OnResult<GetFriendsResult> callback) override;
  void CheckFriendStatus(const std::string& userID, OnResult<IsInFriendsResult> callback) override;
  void SendFriendsRequest(const std::string& userID, OnResult<SendFriendsRequestResult> callback) override;
  void RemoveFriend(const std::string& userID, OnResult<RemoveFriendResult> callback) override;
  void BlockUser(const std::string& userID, OnResult<BlockUserResult> callback) override;
  void UnblockUser(const std::string& userID, OnResult<UnblockUserResult> callback) override;
  void DeclineFriendRequest(const std::string& userID, OnResult<RemoveFriendResult> callback) override;
  void AcceptFriend(const std::string& userID, OnResult<AcceptFriendResult> callback) override;
  void ForceAddFriend(const std::string& userID, OnResult<AddFriendResult> callback) override;
  void SearchPlayer(const engine::InputField& field, OnResult<SearchPlayerResult> callback) override;

 protected:
  void Init() override;

 private:
  template <class Operation>
  void Change(Operation operation, const std::string& userID, OnResult<FriendActionResult> callback,
              std::vector<FriendEvent*> events = {});
};

}  // namespace game
