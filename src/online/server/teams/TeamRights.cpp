/*
 * Decides who may let players in, remove them or change their roles, and leaves the storing to
 * Join, Leave and SetRole. Roles are ordered, so they can be compared with <.
 */
#include "online/server/teams/TeamRights.h"

#include "online/server/teams/Opportunities.h"

namespace online::teams {

using enum BackendErrorCode;

void AcceptApplication(PlayerCall& call, const std::string& teamId, const std::string& playerId) {
  RequireRole(call, teamId, Role::Admin);
  // Two admins may accept the same player; the second gets a success.
  if (MemberIn(call, teamId, playerId)) return;
  Require(applications.Stands(call, teamId, playerId), Forbidden, "This player has not applied");
  Join(call, Newcomer(call, teamId, playerId));
}

void Remove(PlayerCall& call, const std::string& teamId, const std::string& playerId,
            std::optional<int> levelShare) {
  std::optional<Member> member = MemberIn(call, teamId, playerId);
  if (playerId != call.playerId) {
    Role callersRole = RequireRole(call, teamId, Role::Admin).role;
    // An admin removes plain members but not another admin, which takes the owner.
    Require(!member || member->role < callersRole, Forbidden, "Only a higher role removes a member");
  }
  if (!member) return;
  Require(member->role != Role::Owner, Forbidden, "The owner hands the team over before leaving it");
  // What the caller names replaces the stored level in this copy, which is then handed to Leave.
  member->level = levelShare.value_or(member->level);
  Leave(call, *member);
}

void ChangeRole(PlayerCall& call, const std::string& teamId, const std::string& playerId, Role role) {
  RequireRole(call, teamId);
  std::optional<Member> member = MemberIn(call, teamId, playerId);
  Require(member.has_value(), Forbidden, "This player is not in the team");
  if (member->role == role) return;
  Require(member->role != Role::Owner, Forbidden, "The owner's role changes only by handing the team over");
  // An admin may raise a member to admin; taking that role away or handing over the team needs the
  // owner.
  RequireRole(call, teamId, role == Role::Admin ? Role::Admin : Role::Owner);
  SetRole(call, *member, role);
}

}  // namespace online::teams
