/*
 * Declares the calls by which friend operations reach the server: an interface, and the class that
 * implements it on top of FabExecuter. Each call takes two call-backs, one for an answer and one
 * for a failure to get any. An answer may itself carry an error, so the first call-back has to
 * look for one before it counts the call as done. The operations that change a friendship share
 * one signature, because PfFriends::Change takes them as pointers to members.
 */
#pragma once

#include <string>

#include "account/backend/FabExecuter.h"

namespace game {

// The server's functions about friends. One that ran and failed is an answer, with an error in it.
class IFabFriends {
 public:
  using OnFunction = OnAnswer<online::FunctionAnswer>;

  // PfFriends uses this one call both for the friends and for the open requests, and tells them
  // apart by the tags in the answer.
  virtual void GetFriendsList(OnFunction onAnswer, OnFailed onFailed) = 0;
  virtual void SendFriendsRequest(const std::string& friendUserId, OnFunction onAnswer,
                                  OnFailed onFailed) = 0;
  // Also declines a request: PfFriends::DeclineFriendRequest sends this same call and differs only
  // in raising an event.
  virtual void RemoveFriend(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed) = 0;
  virtual void AcceptFriend(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed) = 0;
  virtual void BlockUser(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed) = 0;
  virtual void UnblockUser(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed) = 0;
  virtual void ForceAddFriend(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed) = 0;
  virtual void CheckFriendStatus(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed) = 0;
  // By the player's id.
  virtual void SearchPlayer(const std::string& playerSearchText, OnAnswer<online::PlayerProfile> onAnswer,
                            OnFailed onFailed) = 0;

 protected:
  // Protected, so that nobody deletes the object through this interface; whoever holds the pointer
  // does not own it.
  ~IFabFriends() = default;
};

class FabFriends : public FabExecuter, public IFabFriends {
 public:
  void GetFriendsList(OnFunction onAnswer, OnFailed onFailed) override;
  void SendFriendsRequest(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed) override;
  void RemoveFriend(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed) override;
  void AcceptFriend(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed) override;
  void BlockUser(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed) override;
  void UnblockUser(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed) override;
  void ForceAddFriend(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed) override;
  void CheckFriendStatus(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed) override;
  void SearchPlayer(const std::string& playerSearchText, OnAnswer<online::PlayerProfile> onAnswer,
                    OnFailed onFailed) override;
};

}  // namespace game
