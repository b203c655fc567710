#pragma once

#include <map>
#include <optional>
#include <string>

#include "account/friends/PfFriends.h"
#include "engine/base/PerRun.h"

namespace game {

// The signed-in player's friends, while friends are switched on.
class PlayerFriends {
 public:
  // By profile id.
  using Friends = std::map<std::string, PfFriendInfo>;

  static inline engine::PerRun<std::optional<Friends>> AcceptedFriendDictionary;
  static inline engine::PerRun<std::optional<Friends>> RequestedFriendDictionary;
  static inline engine::PerRun<std::optional<Friends>> NoTagFriendDictionary;

  static bool IsAcceptedFriend(const std::string& playerId);
  static bool IsRequestedFriend(const std::string& playerId);
  static bool IsNoTagFriend(const std::string& playerId);
  // A request of theirs is answered by that.
  static void CacheAcceptedFriend(const PfFriendInfo& info);
};

}  // namespace game
