/*
 * Lists the members of the group records under the keys by which they are written to JSON and read
 * back.
 */
#include "online/backend/GroupCalls.h"

#include "engine/base/Fields.h"

namespace online {

void GroupRequest::Fields(engine::Fields& f) {
  f("group", group);
}

void EntityRequest::Fields(engine::Fields& f) {
  f("entity", entity);
}

// Shared by applying, inviting, accepting and removing, so it also lists members that concern just
// one of these.
void GroupEntityRequest::Fields(engine::Fields& f) {
  f("group", group);
  f("entity", entity);
  f("roleId", roleId);
  f("autoAcceptOutstandingInvite", autoAcceptOutstandingInvite);
}

void GroupMembersRequest::Fields(engine::Fields& f) {
  f("group", group);
  f("members", members);
  f("destinationRoleId", destinationRoleId);
}

void GroupRole::Fields(engine::Fields& f) {
  f("group", group);
  f("roleId", roleId);
  f("roleName", roleName);
}

void GroupInfo::Fields(engine::Fields& f) {
  f("group", group);
  f("groupName", groupName);
  f("roles", roles);
}

void GroupList::Fields(engine::Fields& f) {
  f("groups", groups);
}

void GroupOpportunity::Fields(engine::Fields& f) {
  f("group", group);
  f("entity", entity);
  f("expires", expires);
}

// The two keys alone tell applications from invitations, since a GroupOpportunity does not say
// which it is.
void GroupOpportunities::Fields(engine::Fields& f) {
  f("applications", applications);
  f("invitations", invitations);
}

}  // namespace online
