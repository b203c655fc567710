/*
 * Ties each request to its field's stored name, which lists written earlier depend on.
 */
#include "social/players/SentRequests.h"

#include "engine/base/Fields.h"

namespace game {

void FriendRequestFileData::Fields(engine::Fields& f) {
  f("FriendId", FriendId);
}

void ClanRequestFileData::Fields(engine::Fields& f) {
  f("ClanId", ClanId);
}

}  // namespace game
