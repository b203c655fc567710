/*
 * Declares the service through which the game reaches teams. Its overrides take a request and a
 * callback and leave the work to the team module, while public handlers react to what that module
 * reports. The constructor fetches the modules and connects the handlers for founding, joining and
 * leaving, so a new object needs no further set-up call.
 */
#pragma once

#include "account/teams/IGroupService.h"

namespace game {

// Names are enough here, as the class holds only pointers and a reference; the full types are
// needed where their members are used.
class IClan;
class ILeaderboard;
class IProfile;

// OnClanFailed reads none of these fields: receiving one is enough to clear the cached team.
struct ClanFailedEvents {
  bool IsSuccess = false;
  SimpleError Error;
  std::string EventType;
};

// Stands between the game and the team module, and refreshes or clears the cached team when the player
// founds, joins or leaves one.
class GroupService : public IGroupService, public engine::Trackable {
 public:
  explicit GroupService(ILeaderboard& leaderboardService);

  void CreateClan(CreateClanRequest request, OnResult<CreateClanResult> callback) override;
  // The flag asks the module to cache the record; the service's own refresh passes true.
  void GetClanInfo(const std::string& clanID, bool cacheClanInfo,
                   OnResult<GetClanInfoResult> callback) override;
  void GetClanList(OnResult<GetClanListResult> callback) override;
  void SearchClanByName(const std::string& clanName, OnResult<GetClanListResult> callback,
                        bool completeClanData) override;
  void JoinClanRequest(const std::string& clanID, OnResult<JoinClanResult> callback) override;
  void LeaveClan(const std::string& clanID, OnResult<LeaveClanResult> callback) override;
  void InviteUser(const std::string& clanID, const std::string& userEntityID,
                  OnResult<InviteToClanResult> callback) override;
  void GetUserInvitations(OnResult<GetUserInvitationsResult> callback) override;
  void DeclineClanInvite(const std::string& clanID, OnResult<DeclineInviteResult> callback) override;
  void AcceptClanInvitation(const std::string& clanID, OnResult<AcceptClanInviteResult> callback) override;
  void GetClanUsersJoinRequests(const std::string& clanID,
                                OnResult<GetClanRequestedUsersResult> callback) override;
  void AcceptUserJoinRequest(const std::string& entityID, const std::string& clanID,
                             const std::string& playerID,
                             OnResult<AcceptDeclineUserRequestResult> callback) override;
  void DeclineUserJoinRequest(const std::string& entityID, const std::string& clanID,
                              OnResult<AcceptDeclineUserRequestResult> callback) override;
  void UpdateMemberRole(const std::string& clanID, const std::string& playerId, int value,
                        OnResult<UpdateRoleResult> callback) override;
  void GetClanMembers(const std::string& clan, OnResult<GetClanMembershipsResult> callback) override;
  void AddUserToClan(const std::string& clanId, const std::string& profileId, const ClanMember& member,
                     OnResult<JoinClanResult> callback) override;
  void SetOrUpdateMemberClanData(const std::string& clanTeam, const ClanMember& dataKey,
                                 OnResult<UpdateClanDataResult> callback) override;
  void UpdateClanData(const std::string& clan, const std::string& teamName, const ClanData& clanData,
                      OnResult<bool> callback) override;
  void GetClanInvitationList(OnResult<GetClanInvitationsResult> callback) override;
  // False means that the removal from the group failed. True comes only after the tidying steps
  // have answered, however they ended.
  void KickPlayerFromClan(const std::string& clanID, const std::string& entityID, const std::string& playerID,
                          OnResult<bool> callback) override;
  bool IsInGroup(const std::string& clanId) const override;

  // Like OnJoinClan and OnLeaveClan, does nothing for a result without IsSuccess.
  void OnCreateClan(const CreateClanResult& result);
  void OnJoinClan(const AcceptClanInviteResult& result);
  void OnLeaveClan(const LeaveClanResult& result);
  void OnClanFailed(const ClanFailedEvents& result);
  // On this device only.
  void ClearClanData();
  // Takes no callback, so a caller can't wait for the reads it starts.
  void FetchGroupMembersAndData(const std::string& clanID);

  bool Initialized = false;
  ILeaderboard& Leaderboard;

 private:
  void Init();

  // Neither pointer is owned. They are null only until Init has run, so the methods use them
  // without a test.
  IClan* pfClan = nullptr;
  IProfile* pfProfile = nullptr;
};

}  // namespace game
