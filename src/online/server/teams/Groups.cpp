/*
 * Turns calls that name teams and players by entity key into the calls of the teams namespace. A
 * team's key holds the team's id itself, while a player's entity id is looked up to find the
 * player. Rights come from RequireRole or from the teams functions called here, and acting for
 * oneself is checked against call.playerId. Applications and invitations go through the two
 * Opportunities objects and are told back with entity ids. The named roles in team_roles are kept
 * here too, and are managed by the owner.
 */
#include "online/server/teams/Groups.h"

#include "online/backend/service/Profiles.h"
#include "online/server/teams/Opportunities.h"
#include "online/server/teams/TeamRights.h"

namespace online::groups {

using enum BackendErrorCode;
using teams::applications;
using teams::invitations;
using teams::RequireRole;
using teams::Role;

namespace {

// CreateRole alone checks this, since UpdateRole adds no row.
constexpr std::size_t kMostRoles = 16;

const std::string& TeamOf(const EntityKey& group) {
  Require(group.type == kGroupEntityType, MalformedCall, "This is not the key of a team");
  return group.id;
}

// The type is checked before the lookup, so a team's key is refused as malformed and its id is not
// searched for among players.
std::string PlayerOf(PlayerCall& call, const EntityKey& entity) {
  Require(entity.type == kPlayerEntityType, MalformedCall, "This is not the key of a player");
  return profiles::PlayerOfEntity(call, entity.id);
}

void RequireCaller(PlayerCall& call, const EntityKey& entity) {
  Require(PlayerOf(call, entity) == call.playerId, Forbidden, "Nobody does this for another player");
}

// The whole list is resolved before a caller changes anything, so a malformed key at its end is
// found before the first member is touched. A player named twice stays in the list twice.
std::vector<std::string> PlayersOf(PlayerCall& call, const GroupMembersRequest& request) {
  Require(!request.members.empty(), MalformedCall, "No member is named");
  RequireSize("The number of members", request.members.size(), teams::kMostMembers);
  std::vector<std::string> players;
  for (const EntityKey& member : request.members) players.push_back(PlayerOf(call, member));
  return players;
}

// The player's own id is left out: the answer names both sides by entity key.
GroupOpportunity Told(const teams::Opportunity& opportunity) {
  return {
      {opportunity.teamId, kGroupEntityType}, {opportunity.entityId, kPlayerEntityType}, opportunity.expires};
}

std::vector<GroupOpportunity> Told(const std::vector<teams::Opportunity>& opportunities) {
  std::vector<GroupOpportunity> told;
  for (const teams::Opportunity& opportunity : opportunities) told.push_back(Told(opportunity));
  return told;
}

// Either side may call it off.
Nothing Close(PlayerCall& call, const teams::Opportunities& kind, const GroupEntityRequest& request) {
  std::string playerId = PlayerOf(call, request.entity);
  // Players close what is their own without any role; for another's it takes an admin of that
  // team.
  if (playerId != call.playerId) RequireRole(call, TeamOf(request.group), Role::Admin);
  // Closing what is not there deletes no row and still succeeds, so the call can be repeated.
  kind.Close(call, TeamOf(request.group), playerId);
  return {};
}

// Keyed by the role's id, so the contains checks below compare ids; two roles may share a name.
TextMap RolesOf(PlayerCall& call, std::string_view teamId) {
  TextMap roles;
  for (const Row& row : call.db.All("SELECT id, name FROM team_roles WHERE team = ?", teamId))
    roles[row.Text(0)] = row.Text(1);
  return roles;
}

// For the owner alone.
TextMap RolesToManage(PlayerCall& call, const EntityKey& group) {
  return RolesOf(call, RequireRole(call, TeamOf(group), Role::Owner).teamId);
}

// Checks no rights and not whether the role exists: both callers go through RolesToManage first,
// which also makes sure that the key is a team's. REPLACE then serves for a new role and for a new
// name alike.
GroupRole Store(PlayerCall& call, const GroupRole& role) {
  RequireText("A role's id", role.roleId);
  RequireText("A role's name", role.roleName);
  call.db.Run("REPLACE INTO team_roles VALUES (?, ?, ?)", role.group.id, role.roleId, role.roleName);
  return role;
}

}  // namespace

// Asks for no role, so players outside the team can read its name and roles too.
GroupInfo Get(PlayerCall& call, const GroupRequest& request) {
  teams::Team team = teams::Get(call, TeamOf(request.group));
  return {request.group, team.name, RolesOf(call, team.id)};
}

GroupList ListMembership(PlayerCall& call, const EntityRequest& request) {
  RequireCaller(call, request.entity);
  std::optional<teams::Member> member = teams::MemberOf(call, call.playerId);
  // Being in no team is no error; the list is then empty. Otherwise it has one entry.
  if (!member) return {};
  return {{Get(call, {{member->teamId, kGroupEntityType}})}};
}

GroupOpportunities ListOpportunities(PlayerCall& call, const EntityRequest& request) {
  RequireCaller(call, request.entity);
  return {Told(applications.OfPlayer(call, call.playerId)), Told(invitations.OfPlayer(call, call.playerId))};
}

GroupOpportunity Apply(PlayerCall& call, const GroupEntityRequest& request) {
  RequireCaller(call, request.entity);
  std::string teamId = teams::Get(call, TeamOf(request.group)).id;
  Require(!teams::MemberOf(call, call.playerId), AlreadyInTeam, "The player is in a team already");
  // The application is opened before a possible join, and is the answer in both cases.
  GroupOpportunity application = Told(applications.Open(call, teamId, call.playerId));
  // Both are needed to join at once: the wish in the request and an invitation that has not
  // expired. Otherwise the application waits for an admin.
  if (request.autoAcceptOutstandingInvite && invitations.Stands(call, teamId, call.playerId))
    teams::Join(call, teams::Newcomer(call, teamId, call.playerId));
  return application;
}

GroupOpportunities ListApplications(PlayerCall& call, const GroupRequest& request) {
  return {.applications = Told(applications.OfTeam(call, RequireRole(call, TeamOf(request.group)).teamId))};
}

Nothing AcceptApplication(PlayerCall& call, const GroupEntityRequest& request) {
  teams::AcceptApplication(call, TeamOf(request.group), PlayerOf(call, request.entity));
  return {};
}

Nothing RemoveApplication(PlayerCall& call, const GroupEntityRequest& request) {
  return Close(call, applications, request);
}

GroupOpportunity Invite(PlayerCall& call, const GroupEntityRequest& request) {
  std::string teamId = RequireRole(call, TeamOf(request.group), Role::Admin).teamId;
  std::string playerId = PlayerOf(call, request.entity);
  // Looks at this team alone: a member of another team can be invited, though Apply refuses anyone
  // who is in a team.
  Require(!teams::MemberIn(call, teamId, playerId), AlreadyInTeam, "The player is in this team already");
  return Told(invitations.Open(call, teamId, playerId));
}

GroupOpportunities ListInvitations(PlayerCall& call, const GroupRequest& request) {
  return {.invitations = Told(invitations.OfTeam(call, RequireRole(call, TeamOf(request.group)).teamId))};
}

Nothing RemoveInvitation(PlayerCall& call, const GroupEntityRequest& request) {
  return Close(call, invitations, request);
}

Nothing RemoveMembers(PlayerCall& call, const GroupMembersRequest& request) {
  // Remove checks the rights for each player anew, so members may name themselves, and names that
  // are no longer in the team are passed over.
  for (const std::string& playerId : PlayersOf(call, request))
    teams::Remove(call, TeamOf(request.group), playerId);
  return {};
}

GroupRole CreateRole(PlayerCall& call, const GroupRole& request) {
  TextMap roles = RolesToManage(call, request.group);
  Require(!roles.contains(request.roleId), RowExists, "The team has this role already");
  // Counts the new role as well: with 15 stored it checks 16, which fits, and with 16 it checks
  // 17.
  RequireSize("The number of roles", roles.size() + 1, kMostRoles);
  return Store(call, request);
}

GroupRole UpdateRole(PlayerCall& call, const GroupRole& request) {
  Require(RolesToManage(call, request.group).contains(request.roleId), ItemNotFound,
          "The team has no such role");
  return Store(call, request);
}

Nothing ChangeMemberRole(PlayerCall& call, const GroupMembersRequest& request) {
  Require(RolesToManage(call, request.group).contains(request.destinationRoleId), ItemNotFound,
          "The team has no such role");
  for (const std::string& playerId : PlayersOf(call, request)) {
    // The team in the condition keeps the owner from changing members of other teams: such a
    // player matches no row, and the zero is refused below.
    int changed = call.db.Run("UPDATE team_members SET group_role = ? WHERE player = ? AND team = ?",
                              request.destinationRoleId, playerId, request.group.id);
    Require(changed > 0, Forbidden, "This player is not in the team");
  }
  return {};
}

}  // namespace online::groups
