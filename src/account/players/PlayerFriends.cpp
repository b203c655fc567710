/*
 * Tells from cached maps how another player stands to the signed-in one, and moves somebody who is
 * accepted out of the requests.
 */
#include "account/players/PlayerFriends.h"

namespace game {
namespace {

// An unset map holds nobody.
bool Holds(const std::optional<PlayerFriends::Friends>& friends, const std::string& playerId) {
  return friends && friends->contains(playerId);
}

}  // namespace

bool PlayerFriends::IsAcceptedFriend(const std::string& playerId) {
  return Holds(*AcceptedFriendDictionary, playerId);
}

bool PlayerFriends::IsRequestedFriend(const std::string& playerId) {
  return Holds(*RequestedFriendDictionary, playerId);
}

bool PlayerFriends::IsNoTagFriend(const std::string& playerId) {
  return Holds(*NoTagFriendDictionary, playerId);
}

// Unset maps stay unset here, so a single friend can't pass for the whole list.
void PlayerFriends::CacheAcceptedFriend(const PfFriendInfo& info) {
  if (*RequestedFriendDictionary) (*RequestedFriendDictionary)->erase(info.ProfileID);
  if (*AcceptedFriendDictionary) (*AcceptedFriendDictionary)->insert_or_assign(info.ProfileID, info);
}

}  // namespace game
