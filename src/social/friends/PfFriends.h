#pragma once

#include <optional>
#include <string>
#include <vector>

#include "online/backend/BackendRecords.h"
#include "playerdata/backend/PfModule.h"

namespace game {

struct PfFriendInfo {
  std::string ProfileID;
  std::string DisplayName;
  std::optional<online::PlayerProfile> Profile;
};

struct GetFriendsResult {
  bool IsSuccess = false;
  SimpleError Error;
  std::vector<PfFriendInfo> AcceptedFriends;
  std::vector<PfFriendInfo> RequestedFriends;
  std::vector<PfFriendInfo> NoTagFriends;
};

// The player's friends on the back-end, which keeps none yet.
class PfFriends : public PfModule {
 public:
  void GetFriends(OnResult<GetFriendsResult> callback) {
    if (callback) callback({.IsSuccess = true});
  }
};

}  // namespace game
