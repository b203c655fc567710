/*
 * Makes the group calls of the online back-end directly, where FabClan goes through server
 * functions. Each method puts the keys it gets into the call's request and moves both callbacks
 * on; the shared Backend delivers the answer later. A key joins an id with an entity type, and
 * TeamKey builds it where a method gets no key for the team. Only CreateRole and UpdateRole
 * reshape the answer, through AsResult.
 */
#include "account/teams/calls/FabGroup.h"

#include "account/teams/calls/ClanCalls.h"
#include "online/backend/client/Backend.h"

namespace game {
namespace {

using online::Backend;
namespace calls = online::calls;

// Runs only when the back-end has answered with a role, so success is fixed at true; failures go
// to onFailed unchanged. UpdateRole uses it too, so its callback type must convert to this one.
OnAnswer<online::GroupRole> AsResult(OnAnswer<RoleCreationResult> onAnswer) {
  return [onAnswer = std::move(onAnswer)](const online::GroupRole& role) {
    clan::Report(onAnswer, {.IsSuccess = true, .response = engine::ToJson(role)});
  };
}

}  // namespace

// These strings are the role ids stored with the group, so changing one would no longer match the
// roles of existing teams.
std::string GroupRoleId(ClanRole role) {
  switch (role) {
    case ClanRole::Member:
      return "Member";
    case ClanRole::Admin:
      return "Admin";
    case ClanRole::Owner:
      return "Owner";
  }
  // Reached by a number that has no case above; if 7 is such a number, it gives the id "7".
  // Leaving out a default lets the compiler warn about an enumerator without a case.
  return std::to_string(static_cast<int>(role));
}

void FabGroup::GetGroupList(const Key& entity, OnAnswer<online::GroupList> onAnswer, OnFailed onFailed) {
  Backend::Instance().Call(calls::kListMembership, {entity}, std::move(onAnswer), std::move(onFailed));
}

void FabGroup::SendJoinRequest(const Key& entityToJoin, const Key& groupToJoin,
                               OnAnswer<online::GroupOpportunity> onAnswer, OnFailed onFailed) {
  // With the flag off, applying to a team that has already invited the player doesn't accept that
  // invitation.
  Backend::Instance().Call(
      calls::kApplyToGroup,
      {.group = groupToJoin, .entity = entityToJoin, .autoAcceptOutstandingInvite = false},
      std::move(onAnswer), std::move(onFailed));
}

// Leaving is removing oneself, so both share one back-end call.
void FabGroup::LeaveGroup(const Key& entityToLeave, const Key& group, OnDone onAnswer, OnFailed onFailed) {
  RemoveGroupMember(entityToLeave, group, std::move(onAnswer), std::move(onFailed));
}

void FabGroup::InviteToGroup(const Key& entityToInvite, const Key& group,
                             OnAnswer<online::GroupOpportunity> onAnswer, OnFailed onFailed) {
  // The role id is fixed here and doesn't come from GroupRoleId.
  Backend::Instance().Call(calls::kInviteToGroup,
                           {.group = group, .entity = entityToInvite, .roleId = "admins"},
                           std::move(onAnswer), std::move(onFailed));
}

// Opportunities cover the player's own applications as well as invitations, so the caller has to
// tell them apart.
void FabGroup::GetUserInvitationList(const Key& playerEntity, OnAnswer<online::GroupOpportunities> onAnswer,
                                     OnFailed onFailed) {
  Backend::Instance().Call(calls::kListMembershipOpportunities, {playerEntity}, std::move(onAnswer),
                           std::move(onFailed));
}

// Asks about the cached team, so the player must be in one; otherwise the key has an empty id.
void FabGroup::GetClanInvitationList(OnAnswer<online::GroupOpportunities> onAnswer, OnFailed onFailed) {
  Backend::Instance().Call(calls::kListGroupInvitations, {clan::TeamKey(clan::CachedTeamId())},
                           std::move(onAnswer), std::move(onFailed));
}

// Takes the entity before the group, while the request lists the group first. Both have the same
// type, so the compiler won't notice a swap in a call.
void FabGroup::DeclineInvitation(const Key& entityToDecline, const Key& group, OnDone onAnswer,
                                 OnFailed onFailed) {
  Backend::Instance().Call(calls::kRemoveGroupInvitation, {.group = group, .entity = entityToDecline},
                           std::move(onAnswer), std::move(onFailed));
}

void FabGroup::GetGroupApplication(const Key& group, OnAnswer<online::GroupOpportunities> onAnswer,
                                   OnFailed onFailed) {
  Backend::Instance().Call(calls::kListGroupApplications, {group}, std::move(onAnswer), std::move(onFailed));
}

// Only the keys are sent, so this doesn't write the member's row in the team tables.
void FabGroup::AcceptGroupApplication(const Key& entityToAccept, const Key& group, OnDone onAnswer,
                                      OnFailed onFailed) {
  Backend::Instance().Call(calls::kAcceptGroupApplication, {.group = group, .entity = entityToAccept},
                           std::move(onAnswer), std::move(onFailed));
}

void FabGroup::RemoveGroupApplication(const Key& entityToDecline, const Key& group, OnDone onAnswer,
                                      OnFailed onFailed) {
  Backend::Instance().Call(calls::kRemoveGroupApplication, {.group = group, .entity = entityToDecline},
                           std::move(onAnswer), std::move(onFailed));
}

void FabGroup::RemoveGroupMember(const Key& entityToRemove, const Key& group, OnDone onAnswer,
                                 OnFailed onFailed) {
  // The call takes a list of members; this sends a list of one.
  Backend::Instance().Call(calls::kRemoveMembers, {.group = group, .members = {entityToRemove}},
                           std::move(onAnswer), std::move(onFailed));
}

// The enum becomes the id through GroupRoleId, while roleName is free text. The fields of the
// request are given by position, so their order matters.
void FabGroup::CreateRole(ClanRole roleID, const std::string& roleName, const Key& group,
                          OnAnswer<RoleCreationResult> onAnswer, OnFailed onFailed) {
  Backend::Instance().Call(calls::kCreateRole, {group, GroupRoleId(roleID), roleName},
                           AsResult(std::move(onAnswer)), std::move(onFailed));
}

// Takes the id as text. For a role made by CreateRole it must be what GroupRoleId gave, such as
// "Admin".
void FabGroup::UpdateRole(const std::string& roleID, const std::string& roleName, const Key& group,
                          OnAnswer<RoleUpdateResult> onAnswer, OnFailed onFailed) {
  Backend::Instance().Call(calls::kUpdateRole, {group, roleID, roleName}, AsResult(std::move(onAnswer)),
                           std::move(onFailed));
}

void FabGroup::GetGroupByID(const std::string& clan, OnAnswer<online::GroupInfo> onAnswer,
                            OnFailed onFailed) {
  // The parameter doesn't hide the namespace of the same name, because variables are ignored when
  // the name before :: is looked up.
  Backend::Instance().Call(calls::kGetGroup, {clan::TeamKey(clan)}, std::move(onAnswer), std::move(onFailed));
}

// Gives only the role to move to, as a role id and not a display name; the role being left isn't
// sent.
void FabGroup::UpdateRoleMember(const Key& entityToUpdate, const Key& group, const std::string& destinationID,
                                OnDone onAnswer, OnFailed onFailed) {
  Backend::Instance().Call(calls::kChangeMemberRole, {group, {entityToUpdate}, destinationID},
                           std::move(onAnswer), std::move(onFailed));
}

}  // namespace game
