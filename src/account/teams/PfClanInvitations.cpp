// Invitations, applications and roles.
#include "account/backend/IProfile.h"
#include "account/backend/PfConstants.h"
#include "account/statistics/PfLeaderboards.h"
#include "account/teams/PfClan.h"
#include "account/teams/calls/ClanCalls.h"
#include "account/teams/calls/ClanRows.h"
#include "account/teams/calls/FabClan.h"
#include "account/teams/calls/FabGroup.h"

namespace game {

using namespace clan;
using engine::Json;
using online::GroupOpportunities;
using online::GroupOpportunity;

void PfClan::InviteUser(const std::string& clanID, const std::string& entityID,
                        OnResult<InviteToClanResult> result) {
  // The entity reported is the id that was passed in, copied into the callback; only the expiry
  // comes from the answer.
  auto invited = [=](const GroupOpportunity& invitation) {
    Report(result, {.IsSuccess = true, .Expires = invitation.expires, .UserEntity = entityID});
  };
  // The caller gives only an id, so the invited entity is assumed to be of the same type as the
  // player's own.
  FabGroup->InviteToGroup({entityID, Profile->EntityType}, TeamKey(clanID), invited, FailureTo(result));
}

void PfClan::GetUserInvitations(OnResult<GetUserInvitationsResult> result) {
  // One answer holds both directions: teams that invited the player and teams the player applied
  // to. The group is the side of interest here; an application is kept as a bare team id, without
  // its expiry.
  auto read = [result](const GroupOpportunities& answer) {
    GetUserInvitationsResult list{.IsSuccess = true};
    for (const GroupOpportunity& invitation : answer.invitations)
      list.Invites.push_back({invitation.group.id, invitation.expires});
    for (const GroupOpportunity& application : answer.applications)
      list.Applications.push_back(application.group.id);
    Report(result, list);
  };
  FabGroup->GetUserInvitationList(Profile->EntityKey(), read, FailureTo(result));
}

void PfClan::GetClanInvitationList(OnResult<GetClanInvitationsResult> result) {
  auto read = [result](const GroupOpportunities& answer) {
    GetClanInvitationsResult list{.IsSuccess = true};
    // Seen from the team, the invited entity matters and not the group. Its id fills both of the
    // first two fields, as the answer is read for no other id.
    for (const GroupOpportunity& invitation : answer.invitations)
      list.Invites.push_back({invitation.entity.id, invitation.entity.id, invitation.expires});
    Report(result, list);
  };
  FabGroup->GetClanInvitationList(read, FailureTo(result));
}

void PfClan::DeclineClanInvite(const std::string& clanID, OnResult<DeclineInviteResult> result) {
  // The listeners hear of it before the callback does, unlike in AcceptClanInvitation and
  // DeclineUserJoinRequest, where the callback comes first.
  auto declined = [=, this](const online::Nothing&) {
    const DeclineInviteResult done{.IsSuccess = true, .ClanID = clanID};
    OnUserDeclineClanInvitation(done);
    Report(result, done);
  };
  FabGroup->DeclineInvitation(Profile->EntityKey(), TeamKey(clanID), declined, FailureTo(result));
}

void PfClan::AcceptClanInvitation(const std::string& clanID, OnResult<AcceptClanInviteResult> result) {
  // The role isn't cached here as it is in AddUserToClan. The next GetClanMembers for this team
  // does that, once it finds the player in the list.
  auto joined = [=, this](const Json&) {
    const AcceptClanInviteResult done{.IsSuccess = true, .ClanID = clanID};
    Report(result, done);
    OnJoinClan(done);
  };
  FabClan->AcceptClanInvite(clanID, Profile->EntityID, Checked(result, joined), FailureTo(result));
}

void PfClan::GetClanUsersJoinRequests(const std::string& clanID,
                                      OnResult<GetClanRequestedUsersResult> result) {
  auto read = [result](const ClanApplicationCallback& applications) {
    Report(result, {.IsSuccess = true, .Profiles = applications.Profiles});
  };
  FabClan->GetClanJoinRequests(clanID, Reading<ClanApplicationCallback>(result, read), FailureTo(result));
}

void PfClan::AcceptUserJoinRequest(const std::string& entityID, const std::string& clanID,
                                   const std::string& playerID,
                                   OnResult<AcceptDeclineUserRequestResult> result) {
  // By now the applicant is in the team, so a level that can't be read doesn't make the call fail.
  // A level of 12 adds 12 to the team's total, a failed read adds 0.
  auto addLevel = [=, this](const GetStatisticResult& level) {
    UpdateGroupScore(clanID, level.IsSuccess ? level.Statistic.value : 0);
    const AcceptDeclineUserRequestResult done{.IsSuccess = true, .UserEntityID = entityID};
    Report(result, done);
    OnUserAccepted(done);
  };
  // Runs only after the server has accepted, so a refused application never adds to the total. The
  // result waits for the level as well, and addLevel reports it.
  auto accepted = [=](const Json&) {
    Get<PfLeaderboards>().GetPlayerStatisticList(playerID, PfConstants::PlayerLevelKey, addLevel);
  };
  // The team comes first here and the entity second, the other way round from this method's own
  // parameters.
  FabClan->AcceptGroupApplication(clanID, entityID, playerID, Checked(result, accepted), FailureTo(result));
}

void PfClan::DeclineUserJoinRequest(const std::string& entityID, const std::string& clanID,
                                    OnResult<AcceptDeclineUserRequestResult> result) {
  // Declining removes the application from the group directly, while accepting goes through
  // FabClan. No score changes, so this can report at once.
  auto declined = [=, this](const online::Nothing&) {
    const AcceptDeclineUserRequestResult done{.IsSuccess = true, .UserEntityID = entityID};
    Report(result, done);
    OnUserDeclined(done);
  };
  FabGroup->RemoveGroupApplication({entityID, Profile->EntityType}, TeamKey(clanID), declined,
                                   FailureTo(result));
}

// The order is server first, then the cached member, then the member's row, and last a fresh list.
// A refusal by the server thus leaves the cache as it was.
void PfClan::UpdateRoleMember(const std::string& clanID, const std::string& playerID, int value,
                              OnResult<UpdateRoleResult> result) {
  auto changed = [=, this](const Json&) {
    // The row written below is built from the cached list, so the team's members must have been
    // read with GetClanMembers before a role is changed.
    ClanMember* member = GetClanMember(playerID);
    if (!member) return Report(result, {});
    // Changes the cached list in place. The pointer is used only up to the call below and isn't
    // captured by its callback, because a later refresh replaces the list that it points into.
    member->playerRole = value;
    // The server has set the row along with the role, so this write may fail.
    SetOrUpdateMemberClanData(clanID, *member, [=, this](const UpdateClanDataResult&) {
      // Called only for its effect on the cache, hence the empty callback. The result is reported
      // without waiting for it; until the list arrives, the cache shows the role set above.
      GetClanMembers(clanID, {});
      Report(result, {.IsSuccess = true});
    });
  };
  // A role is changed by writing a statistic of the player. Leave hands over ownership with the
  // same call.
  FabClan->UpdatePlayerStatistic(playerID, clanID, PfConstants::PlayerRoleMemberKey, value,
                                 Checked(result, changed), FailureTo(result));
}

void PfClan::CreateRole(ClanRole roleID, const std::string& roleName, const std::string& clanID,
                        OnResult<RoleCreationResult> result) {
  FabGroup->CreateRole(roleID, roleName, TeamKey(clanID), SuccessTo(result), FailureTo(result));
}

void PfClan::UpdateRole(ClanRole roleID, const std::string& roleName, const std::string& clanID,
                        OnResult<RoleUpdateResult> result) {
  // An existing role is addressed by the id that GroupRoleId makes from it, whereas CreateRole
  // passes the ClanRole itself.
  FabGroup->UpdateRole(GroupRoleId(roleID), roleName, TeamKey(clanID), SuccessTo(result), FailureTo(result));
}

}  // namespace game
