/*
 * Declares the friend calls that go to the back-end. Each takes one call-back for the answer and
 * another for a failure, and returns nothing itself. All but SearchPlayer share one answer type,
 * OnFunction, so a caller has to know which call it made to read the answer; SearchPlayer hands
 * over a player's profile instead.
 */
#pragma once

#include <string>

#include "playerdata/backend/FabExecuter.h"

namespace game {

// The back-end's calls about friends.
class FabFriends : public FabExecuter {
 public:
  using OnFunction = OnAnswer<online::FunctionAnswer>;

  void GetFriendsList(OnFunction onAnswer, OnFailed onFailed);
  void SendFriendsRequest(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed);
  void RemoveFriend(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed);
  void AcceptFriend(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed);
  void BlockUser(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed);
  void UnblockUser(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed);
  void ForceAddFriend(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed);
  void CheckFriendStatus(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed);
  // By the player's id.
  void SearchPlayer(const std::string& playerSearchText, OnAnswer<online::PlayerProfile> onAnswer,
                    OnFailed onFailed);
};

}  // namespace game
