/*
 * Passes friend requests on to functions that run at the back end, chosen by name, and hands the
 * answers to the caller unread. Most go through `RunFor`, which adds the friend's id. The search
 * for a player is different: it makes two calls, the second with the id that the first has found.
 * No state is kept here, so a list fetched earlier doesn't change after a request.
 */
#include "account/friends/FabFriends.h"

#include "online/backend/client/Backend.h"

namespace game {

using engine::Json;
using online::Backend;
namespace calls = online::calls;

namespace {

void RunFor(const char* function, const std::string& friendUserId, FabFriends::OnFunction onAnswer,
            OnFailed onFailed) {
  // The function's name and the key "friendID" are part of the agreement with the back end. For a
  // friend "A1" the arguments are {"friendID": "A1"}.
  Backend::Instance().Call(calls::kRunFunction, {function, Json::MakeObject({{"friendID", friendUserId}})},
                           std::move(onAnswer), std::move(onFailed));
}

}  // namespace

void FabFriends::GetFriendsList(OnFunction onAnswer, OnFailed onFailed) {
  // Sends an empty object as arguments, since this function concerns no single friend; hence it
  // doesn't use `RunFor`.
  Backend::Instance().Call(calls::kRunFunction, {"GetFriendsList", Json::MakeObject({})}, std::move(onAnswer),
                           std::move(onFailed));
}

void FabFriends::SendFriendsRequest(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed) {
  // The name at the back end has "Friend" in the singular, unlike this method's, so the one can't
  // be derived from the other.
  RunFor("SendFriendRequest", friendUserId, std::move(onAnswer), std::move(onFailed));
}

void FabFriends::RemoveFriend(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed) {
  RunFor("RemoveFriend", friendUserId, std::move(onAnswer), std::move(onFailed));
}

void FabFriends::AcceptFriend(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed) {
  RunFor("AcceptFriend", friendUserId, std::move(onAnswer), std::move(onFailed));
}

void FabFriends::BlockUser(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed) {
  RunFor("BlockUser", friendUserId, std::move(onAnswer), std::move(onFailed));
}

void FabFriends::UnblockUser(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed) {
  RunFor("UnblockUser", friendUserId, std::move(onAnswer), std::move(onFailed));
}

void FabFriends::ForceAddFriend(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed) {
  RunFor("ForceAddFriend", friendUserId, std::move(onAnswer), std::move(onFailed));
}

void FabFriends::CheckFriendStatus(const std::string& friendUserId, OnFunction onAnswer, OnFailed onFailed) {
  RunFor("CheckFriendStatus", friendUserId, std::move(onAnswer), std::move(onFailed));
}

void FabFriends::SearchPlayer(const std::string& playerSearchText, OnAnswer<online::PlayerProfile> onAnswer,
                              OnFailed onFailed) {
  // Runs when the account is found, which may be after this method has returned, so it captures
  // copies of both callbacks. The profile is asked for with the display name and the statistics.
  auto readProfile = [=](const online::AccountInfo& account) {
    Backend::Instance().Call(calls::kGetProfile,
                             {account.playerId, {.displayName = true, .statistics = true}}, onAnswer,
                             onFailed);
  };
  // `onFailed` goes to both calls. If this one fails, the second is not started by `readProfile`,
  // so a failure at either step reaches the caller through the same callback.
  Backend::Instance().Call(calls::kGetAccountInfo, {playerSearchText}, readProfile, onFailed);
}

}  // namespace game
