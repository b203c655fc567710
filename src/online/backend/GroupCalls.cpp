#include "online/backend/GroupCalls.h"

#include "engine/base/Fields.h"

namespace online {

void GroupRequest::Fields(engine::Fields& f) {
  f("Group", group);
}

void EntityRequest::Fields(engine::Fields& f) {
  f("Entity", entity);
}

void GroupEntityRequest::Fields(engine::Fields& f) {
  f("Group", group);
  f("Entity", entity);
  f("RoleId", roleId);
  f("AutoAcceptOutstandingInvite", autoAcceptOutstandingInvite);
}

void GroupMembersRequest::Fields(engine::Fields& f) {
  f("Group", group);
  f("Members", members);
  f("DestinationRoleId", destinationRoleId);
}

void GroupRole::Fields(engine::Fields& f) {
  f("Group", group);
  f("RoleId", roleId);
  f("RoleName", roleName);
}

void GroupInfo::Fields(engine::Fields& f) {
  f("Group", group);
  f("GroupName", groupName);
  f("Roles", roles);
}

void GroupList::Fields(engine::Fields& f) {
  f("Groups", groups);
}

void GroupOpportunity::Fields(engine::Fields& f) {
  f("Group", group);
  f("Entity", entity);
  f("Expires", expires);
}

void GroupOpportunities::Fields(engine::Fields& f) {
  f("Applications", applications);
  f("Invitations", invitations);
}

}  // namespace online
