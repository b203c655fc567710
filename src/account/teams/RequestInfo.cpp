/*
 * Names the keys under which a request and the invitation inside it are encoded; rows already
 * stored depend on their spelling.
 */
#include "account/teams/RequestInfo.h"

#include "engine/base/Fields.h"

namespace game {

void InvitationData::Fields(engine::Fields& f) {
  f("displayName", displayName);
  f("entityId", entityId);
  f("playerId", playerId);
  f("PlayerProfile", PlayerProfile);
}

void RequestInfo::Fields(engine::Fields& f) {
  f("Profile", Profile);
  f("InvitationData", InvitationData);
  f("requestType", requestType);
  f("Lives", Lives);
}

}  // namespace game
