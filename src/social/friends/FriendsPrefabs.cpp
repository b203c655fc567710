/*
 * Registers the asset and ties its three templates to their data keys.
 */
#include "social/friends/FriendsPrefabs.h"

namespace game {

ENGINE_DATA_ASSET(FriendsPrefabs);

void FriendsPrefabs::Fields(engine::Fields& f) {
  f("FriendUI", FriendUI);
  f("RequestedFriendUI", RequestedFriendUI);
  f("DialogUI", DialogUI);
}

}  // namespace game
