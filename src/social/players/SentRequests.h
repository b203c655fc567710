#pragma once

#include <string>

namespace engine {
class Fields;
}

namespace game {

// A friend request that the player has sent; the cache file "FriendRequests" holds a list of them.
struct FriendRequestFileData {
  std::string FriendId;

  void Fields(engine::Fields& f);
};

// A request to join a closed team; the cache file "ClanRequests" holds a list of them.
struct ClanRequestFileData {
  std::string ClanId;

  void Fields(engine::Fields& f);
};

}  // namespace game
