/*
 * Declares the calls by which players find, join and run teams; PlayerCall says who is asking, and
 * an answer of Nothing carries no more than success.
 */
#pragma once

#include "online/backend/GroupCalls.h"
#include "online/backend/service/PlayerCall.h"

// The handlers of GroupCalls.h.
namespace online::groups {

GroupInfo Get(PlayerCall& call, const GroupRequest& request);
GroupList ListMembership(PlayerCall& call, const EntityRequest& request);
GroupOpportunities ListOpportunities(PlayerCall& call, const EntityRequest& request);

// A player applies in their own name alone. An admin accepts, and either side may remove the
// application.
GroupOpportunity Apply(PlayerCall& call, const GroupEntityRequest& request);
GroupOpportunities ListApplications(PlayerCall& call, const GroupRequest& request);
Nothing AcceptApplication(PlayerCall& call, const GroupEntityRequest& request);
Nothing RemoveApplication(PlayerCall& call, const GroupEntityRequest& request);

// Inviting takes an admin; the invited player may remove the invitation too.
GroupOpportunity Invite(PlayerCall& call, const GroupEntityRequest& request);
GroupOpportunities ListInvitations(PlayerCall& call, const GroupRequest& request);
Nothing RemoveInvitation(PlayerCall& call, const GroupEntityRequest& request);

Nothing RemoveMembers(PlayerCall& call, const GroupMembersRequest& request);

// These three are for the team's owner.
GroupRole CreateRole(PlayerCall& call, const GroupRole& request);
GroupRole UpdateRole(PlayerCall& call, const GroupRole& request);
Nothing ChangeMemberRole(PlayerCall& call, const GroupMembersRequest& request);

}  // namespace online::groups
