/*
 * Decides by one clock whether a request has run out, and names the fields of requests and
 * invitations.
 */
#include "account/teams/ClanRequestUser.h"

#include "engine/base/Fields.h"
#include "foundation/services/ServerTime.h"

namespace game {

engine::DateTime ClanRequestUser::Now() {
  return ServerTime::Now();
}

bool ClanRequestUser::IsExpired() const {
  // The exact tick already counts as expired: with Expires 500, 499 is in time and 500 is not. An
  // Expires left at 0 has run out too.
  return Expires <= Now().Ticks();
}

void ClanRequestUser::Fields(engine::Fields& f) {
  f("ClanAdminID", ClanAdminID);
  f("ClanIdToJoin", ClanIdToJoin);
  f("ProfileId", ProfileId);
  f("EntityId", EntityId);
  f("Expires", Expires);
  f("PlayerProfile", PlayerProfile);
  f("Lives", Lives);
  f("IsAnswered", IsAnswered);
}

void InvitationInfo::Fields(engine::Fields& f) {
  f("ClanID", ClanID);
  f("Expires", Expires);
}

void ClanInvitationInfo::Fields(engine::Fields& f) {
  f("EntityId", EntityId);
  f("playerName", playerName);
  f("Expires", Expires);
}

}  // namespace game
