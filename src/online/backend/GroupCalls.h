#pragma once

#include <string>
#include <vector>

#include "online/backend/BackendCalls.h"

// The back-end's calls about teams, which it knows as groups. The rest goes by server functions and tables.
namespace online {

inline constexpr char kGroupEntityType[] = "group";

struct GroupRequest {
  EntityKey group;

  void Fields(engine::Fields& f);
};

struct EntityRequest {
  EntityKey entity;

  void Fields(engine::Fields& f);
};

// About one player and one team.
struct GroupEntityRequest {
  EntityKey group;
  EntityKey entity;
  // Of an invitation. Whoever accepts one becomes a plain member all the same.
  std::string roleId;
  // Of an application: whether a player who is invited joins at once.
  bool autoAcceptOutstandingInvite = false;

  void Fields(engine::Fields& f);
};

struct GroupMembersRequest {
  EntityKey group;
  std::vector<EntityKey> members;
  // Of a change of the group role.
  std::string destinationRoleId;

  void Fields(engine::Fields& f);
};

// Group roles are labels and grant nothing: rights go by the statistic "ClanRole".
struct GroupRole {
  EntityKey group;
  std::string roleId;
  std::string roleName;

  void Fields(engine::Fields& f);
};

struct GroupInfo {
  EntityKey group;
  std::string groupName;
  // By their ids.
  TextMap roles;

  void Fields(engine::Fields& f);
};

struct GroupList {
  std::vector<GroupInfo> groups;

  void Fields(engine::Fields& f);
};

// An application or an invitation that waits for its answer.
struct GroupOpportunity {
  EntityKey group;
  // Who would join.
  EntityKey entity;
  engine::DateTime expires;

  void Fields(engine::Fields& f);
};

// The oldest first.
struct GroupOpportunities {
  std::vector<GroupOpportunity> applications;
  std::vector<GroupOpportunity> invitations;

  void Fields(engine::Fields& f);
};

namespace calls {

inline constexpr BackendCall<GroupRequest, GroupInfo> kGetGroup{"GetGroup"};
// Both for oneself only. The server function "listGroupMembershipForThePlayer" answers like the first.
inline constexpr BackendCall<EntityRequest, GroupList> kListMembership{"ListMembership"};
inline constexpr BackendCall<EntityRequest, GroupOpportunities> kListMembershipOpportunities{
    "ListMembershipOpportunities"};

inline constexpr BackendCall<GroupEntityRequest, GroupOpportunity> kApplyToGroup{"ApplyToGroup"};
inline constexpr BackendCall<GroupRequest, GroupOpportunities> kListGroupApplications{
    "ListGroupApplications"};
inline constexpr BackendCall<GroupEntityRequest, Nothing> kAcceptGroupApplication{"AcceptGroupApplication"};
inline constexpr BackendCall<GroupEntityRequest, Nothing> kRemoveGroupApplication{"RemoveGroupApplication"};

inline constexpr BackendCall<GroupEntityRequest, GroupOpportunity> kInviteToGroup{"InviteToGroup"};
inline constexpr BackendCall<GroupRequest, GroupOpportunities> kListGroupInvitations{"ListGroupInvitations"};
inline constexpr BackendCall<GroupEntityRequest, Nothing> kRemoveGroupInvitation{"RemoveGroupInvitation"};

// Removing a player who is gone already is no error.
inline constexpr BackendCall<GroupMembersRequest, Nothing> kRemoveMembers{"RemoveMembers"};

inline constexpr BackendCall<GroupRole, GroupRole> kCreateRole{"CreateRole"};
inline constexpr BackendCall<GroupRole, GroupRole> kUpdateRole{"UpdateRole"};
inline constexpr BackendCall<GroupMembersRequest, Nothing> kChangeMemberRole{"ChangeMemberRole"};

}  // namespace calls
}  // namespace online
