/*
 * Passes the game's team requests to the team module and keeps the device's cached team in step
 * with what the player does. A team founded or joined leads to a read of its record and then of
 * its members; a team left leads to forgetting the cache. The methods under the last heading hand
 * their callback straight to the module, so its answer reaches the caller unchanged. Kicking a
 * member is different: it strings four back-end steps together and reports once.
 */
#include "account/teams/GroupService.h"

#include "account/backend/PfConstants.h"
#include "account/backend/PfProfile.h"
#include "account/players/PfUserDataClass.h"
#include "account/statistics/PfLeaderboards.h"
#include "account/teams/PfClan.h"

namespace game {

GroupService::GroupService(ILeaderboard& leaderboardService) : Leaderboard(leaderboardService) {
  // Runs here so that both module pointers are set before a caller can reach any other method.
  Init();
}

void GroupService::Init() {
  // Has to come before the subscriptions, as the events are members of the module it fetches.
  pfClan = &PfModule::Get<PfClan>();
  pfProfile = &PfModule::Get<PfProfile>();
  pfClan->OnCreateClan.Add(this, &GroupService::OnCreateClan);
  pfClan->OnJoinClan.Add(this, &GroupService::OnJoinClan);
  pfClan->OnLeaveClan.Add(this, &GroupService::OnLeaveClan);
  Initialized = true;
}

// --- the cached team ---

void GroupService::OnCreateClan(const CreateClanResult& result) {
  // The refresh is dropped unless the profile already holds the team's name, so that has to be in
  // place when the event is raised.
  if (result.IsSuccess) FetchGroupMembersAndData(result.ClanID);
}

void GroupService::OnJoinClan(const AcceptClanInviteResult& result) {
  if (result.IsSuccess) FetchGroupMembersAndData(result.ClanID);
}

void GroupService::OnLeaveClan(const LeaveClanResult& result) {
  // After a failed attempt the cached team stays as it is.
  if (result.IsSuccess) ClearClanData();
}

void GroupService::OnClanFailed(const ClanFailedEvents&) {
  ClearClanData();
}

// The avatar URL holds the name of the player's team.
bool GroupService::IsInGroup(const std::string& clanId) const {
  // Both texts must be filled: id "A7" with an empty AvatarUrl gives false, and an empty id does
  // so before the profile is looked at.
  return !clanId.empty() && !pfProfile->AvatarUrl.empty();
}

void GroupService::FetchGroupMembersAndData(const std::string& clanID) {
  if (!IsInGroup(clanID)) return;
  // The answer comes after this method has returned, so the lambda holds its own copy of the id,
  // not the caller's reference, and the module's pointer instead of the service.
  pfClan->GetClanInfo(clanID, true, [clan = pfClan, clanID](const GetClanInfoResult& result) {
    // Members are asked for only once the record was read. An empty callback is enough, because
    // the call is made for the caching that the module does itself.
    if (result.IsSuccess) clan->GetClanMembers(clanID, {});
  });
}

void GroupService::ClearClanData() {
  PfUserDataClass::ForgetClan();
}

// --- kicking ---

// Out of the group, the member is out, and whatever becomes of the steps that tidy up is not reported.
void GroupService::KickPlayerFromClan(const std::string& clanID, const std::string& entityID,
                                      const std::string& playerID, OnResult<bool> callback) {
  // A local copy, so that the [=] lambdas below capture this pointer and not the service.
  IClan* clan = pfClan;
  // The lambdas are built from the last step back to the first, as each copies the next into
  // itself. They run the other way: out of the group, out of the team's data, the statistics, the
  // avatar URL, the report. The test inside allows an empty callback.
  const auto report = [callback = std::move(callback)](bool isOut) {
    if (callback) callback(isOut);
  };
  // Takes a result of any type and ignores it, so the avatar URL is emptied even if the statistics
  // weren't saved.
  const auto clearMarker = [=](const auto&) {
    clan->UpdateAvatarUrl("", playerID, [=](bool) { report(true); });
  };
  const auto clearStatistics = [=](bool) {
    // The role becomes kNoClanRole, which is -1, because 0 would stand for ClanRole::Member.
    PfModule::Get<PfLeaderboards>().UpdateStatisticList(
        playerID, {{PfConstants::PlayerIsOnGroupKey, 0}, {PfConstants::PlayerRoleMemberKey, kNoClanRole}},
        clearMarker);
  };
  clan->RemoveClanMember(entityID, clanID, [=](const RemoveClanMemberResult& removal) {
    // The one case that reports false. Going on would clear the statistics and avatar URL of
    // somebody who may still be in the team.
    if (!removal.IsSuccess) return report(false);
    clan->RemoveClanMemberFromClanData(entityID, clanID, playerID, clearStatistics);
  });
}

// --- handed on as they are ---

void GroupService::CreateClan(CreateClanRequest request, OnResult<CreateClanResult> callback) {
  pfClan->CreateClan(std::move(request), std::move(callback));
}

void GroupService::GetClanInfo(const std::string& clanID, bool cacheClanInfo,
                               OnResult<GetClanInfoResult> callback) {
  // The task that the module returns isn't kept; the answer comes through the callback.
  pfClan->GetClanInfo(clanID, cacheClanInfo, std::move(callback));
}

void GroupService::GetClanList(OnResult<GetClanListResult> callback) {
  pfClan->GetClanList(std::move(callback));
}

void GroupService::SearchClanByName(const std::string& clanName, OnResult<GetClanListResult> callback,
                                    bool completeClanData) {
  // The flag decides what the values in Clans hold: whole records as JSON, or just names.
  pfClan->SearchClanByName(clanName, std::move(callback), completeClanData);
}

void GroupService::JoinClanRequest(const std::string& clanID, OnResult<JoinClanResult> callback) {
  pfClan->JoinClanRequest(clanID, std::move(callback));
}

void GroupService::LeaveClan(const std::string& clanID, OnResult<LeaveClanResult> callback) {
  // Doesn't clear the cache itself; that waits for the module's OnLeaveClan event, which only a
  // success raises.
  pfClan->LeaveClan(clanID, std::move(callback));
}

void GroupService::InviteUser(const std::string& clanID, const std::string& userEntityID,
                              OnResult<InviteToClanResult> callback) {
  pfClan->InviteUser(clanID, userEntityID, std::move(callback));
}

void GroupService::GetUserInvitations(OnResult<GetUserInvitationsResult> callback) {
  pfClan->GetUserInvitations(std::move(callback));
}

void GroupService::DeclineClanInvite(const std::string& clanID, OnResult<DeclineInviteResult> callback) {
  pfClan->DeclineClanInvite(clanID, std::move(callback));
}

void GroupService::AcceptClanInvitation(const std::string& clanID,
                                        OnResult<AcceptClanInviteResult> callback) {
  pfClan->AcceptClanInvitation(clanID, std::move(callback));
}

void GroupService::GetClanUsersJoinRequests(const std::string& clanID,
                                            OnResult<GetClanRequestedUsersResult> callback) {
  pfClan->GetClanUsersJoinRequests(clanID, std::move(callback));
}

void GroupService::AcceptUserJoinRequest(const std::string& entityID, const std::string& clanID,
                                         const std::string& playerID,
                                         OnResult<AcceptDeclineUserRequestResult> callback) {
  pfClan->AcceptUserJoinRequest(entityID, clanID, playerID, std::move(callback));
}

void GroupService::DeclineUserJoinRequest(const std::string& entityID, const std::string& clanID,
                                          OnResult<AcceptDeclineUserRequestResult> callback) {
  pfClan->DeclineUserJoinRequest(entityID, clanID, std::move(callback));
}

void GroupService::UpdateMemberRole(const std::string& clanID, const std::string& playerId, int value,
                                    OnResult<UpdateRoleResult> callback) {
  // The number goes on without a range check; the roles run from 0 for Member to 2 for Owner.
  pfClan->UpdateRoleMember(clanID, playerId, value, std::move(callback));
}

void GroupService::GetClanMembers(const std::string& clan, OnResult<GetClanMembershipsResult> callback) {
  pfClan->GetClanMembers(clan, std::move(callback));
}

void GroupService::AddUserToClan(const std::string& clanId, const std::string& profileId,
                                 const ClanMember& member, OnResult<JoinClanResult> callback) {
  pfClan->AddUserToClan(clanId, profileId, member, std::move(callback));
}

void GroupService::SetOrUpdateMemberClanData(const std::string& clanTeam, const ClanMember& dataKey,
                                             OnResult<UpdateClanDataResult> callback) {
  pfClan->SetOrUpdateMemberClanData(clanTeam, dataKey, std::move(callback));
}

void GroupService::UpdateClanData(const std::string& clan, const std::string& teamName,
                                  const ClanData& clanData, OnResult<bool> callback) {
  // The logo travels in clanData as well, as its three picture numbers.
  pfClan->UpdateClanData(clan, teamName, clanData, std::move(callback));
}

void GroupService::GetClanInvitationList(OnResult<GetClanInvitationsResult> callback) {
  // Needs no team id, as these are the invitations of the player's own team.
  pfClan->GetClanInvitationList(std::move(callback));
}

}  // namespace game
