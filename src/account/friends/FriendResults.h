/*
 * Holds the records in which friend operations report to their call-backs. Each result starts out
 * as a failure, so whoever reports a success has to set IsSuccess, and the payload counts only
 * then.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "account/backend/SimpleError.h"
#include "online/backend/BackendRecords.h"

namespace game {

struct PfFriendInfo {
  std::string ProfileID;
  std::string DisplayName;
  std::optional<online::PlayerProfile> Profile;
};

struct GetFriendsResult {
  bool IsSuccess = false;
  SimpleError Error;
  // Holds the entries with the tag asked for: "Accept" after GetFriends, "Request" after
  // GetRequestedFriends.
  std::vector<PfFriendInfo> AcceptedFriends;
  std::vector<PfFriendInfo> RequestedFriends;
  // Entries that came without a tag list; one whose list is there but empty is in none of the
  // three.
  std::vector<PfFriendInfo> NoTagFriends;
};

struct IsInFriendsResult {
  bool IsSuccess = false;
  SimpleError Error;
  bool IsInFriends = false;
  std::string FriendID;
  std::string Tags;  // "Accept, Request"
  // By a request of the signed-in player that stands.
  bool IsAsked = false;

  bool IsAccepted() const { return Tags.find("Accept") != std::string::npos; }
};

// Of whatever changes a friendship.
struct FriendActionResult {
  bool IsSuccess = false;
  SimpleError Error;
  std::string FriendsID;
};
using SendFriendsRequestResult = FriendActionResult;
using RemoveFriendResult = FriendActionResult;
using BlockUserResult = FriendActionResult;
using UnblockUserResult = FriendActionResult;
using AcceptFriendResult = FriendActionResult;
using AddFriendResult = FriendActionResult;

struct SearchPlayerResult {
  bool IsSuccess = false;
  SimpleError Error;
  online::PlayerProfile Players;
};

}  // namespace game
