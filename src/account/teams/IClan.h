#pragma once

#include "account/backend/PfModule.h"
#include "account/teams/ClanResults.h"
#include "engine/base/Event.h"
#include "engine/routines/Task.h"

namespace game {

// What the game can do with teams. Every operation returns at once and reports once, to a call-back that may
// be empty. None checks a role, a level or the room left: the screens offer what fits, and the server
// decides.
class IClan {
 public:
  using OnClanData = std::function<void(const std::optional<ClanData>&, bool)>;

  // Each is raised only by what succeeded.
  engine::Event<const GetClanResult&> OnGetClanData;
  engine::Event<const CreateClanResult&> OnCreateClan;
  engine::Event<const AcceptClanInviteResult&> OnJoinClan;
  engine::Event<const LeaveClanResult&> OnLeaveClan;
  engine::Event<const AcceptDeclineUserRequestResult&> OnUserAccepted;
  engine::Event<const AcceptDeclineUserRequestResult&> OnUserDeclined;
  engine::Event<const DeclineInviteResult&> OnUserDeclineClanInvitation;

  // For callers; the module neither reads nor sets it.
  bool isWorking = false;

  // --- founding, finding and joining ---

  virtual void CreateClan(CreateClanRequest request, OnResult<CreateClanResult> result) = 0;
  // The read goes out in the next frame, which ends the task.
  virtual engine::Task<> GetClanInfo(std::string clanID, bool cacheClanInfo,
                                     OnResult<GetClanInfoResult> result) = 0;
  virtual void GetClanList(OnResult<GetClanListResult> result) = 0;
  // By the exact name.
  virtual void SearchClanByName(const std::string& clanName, OnResult<GetClanListResult> result,
                                bool completeData) = 0;
  // Applies to a closed team.
  virtual void JoinClanRequest(const std::string& clanID, OnResult<JoinClanResult> result) = 0;
  // Joins an open team.
  virtual void AddUserToClan(const std::string& clanId, const std::string& profileId,
                             const ClanMember& member, OnResult<JoinClanResult> result) = 0;
  // Those of the player's own team are cached.
  virtual void GetClanMembers(const std::string& clanID, OnResult<GetClanMembershipsResult> result) = 0;
  virtual engine::Task<> GetClanNameByClanID(const std::string& clanID, OnResult<PfGetClanName> result) = 0;

  // --- invitations, applications and roles ---

  virtual void InviteUser(const std::string& clanID, const std::string& entityID,
                          OnResult<InviteToClanResult> result) = 0;
  virtual void GetUserInvitations(OnResult<GetUserInvitationsResult> result) = 0;
  virtual void GetClanInvitationList(OnResult<GetClanInvitationsResult> result) = 0;
  virtual void DeclineClanInvite(const std::string& clanID, OnResult<DeclineInviteResult> result) = 0;
  virtual void AcceptClanInvitation(const std::string& clanID, OnResult<AcceptClanInviteResult> result) = 0;
  virtual void GetClanUsersJoinRequests(const std::string& clanID,
                                        OnResult<GetClanRequestedUsersResult> result) = 0;
  virtual void AcceptUserJoinRequest(const std::string& entityID, const std::string& clanID,
                                     const std::string& playerID,
                                     OnResult<AcceptDeclineUserRequestResult> result) = 0;
  virtual void DeclineUserJoinRequest(const std::string& entityID, const std::string& clanID,
                                      OnResult<AcceptDeclineUserRequestResult> result) = 0;
  // `value` is a ClanRole.
  virtual void UpdateRoleMember(const std::string& clanID, const std::string& playerID, int value,
                                OnResult<UpdateRoleResult> result) = 0;
  virtual void CreateRole(ClanRole roleID, const std::string& roleName, const std::string& clanID,
                          OnResult<RoleCreationResult> result) = 0;
  virtual void UpdateRole(ClanRole roleID, const std::string& roleName, const std::string& clanID,
                          OnResult<RoleUpdateResult> result) = 0;

  // --- the team's data ---

  // `data` is the encoded record.
  virtual void SetOrUpdateClanData(const std::string& clanID, const std::string& data,
                                   OnResult<UpdateClanDataResult> result) = 0;
  // These three fail while the module has no FabEntity.
  virtual void SetOrUpdateClanData(const std::string& clanID, const std::string& dataKey,
                                   const std::string& dataValue, OnResult<UpdateClanDataResult> result) = 0;
  virtual void SetOrUpdateClanData(const std::string& clanID, const online::TextMap& values,
                                   OnResult<UpdateClanDataResult> result) = 0;
  virtual void DeleteClanObjects(const std::string& clanID, OnResult<UpdateClanDataResult> result) = 0;
  virtual void SetOrUpdateMemberClanData(const std::string& clanID, const ClanMember& member,
                                         OnResult<UpdateClanDataResult> result) = 0;
  // The record as it is stored, and whether it was read.
  virtual void GetClanDataFromAzure(const std::string& clanId, bool isPlayerTeam, OnClanData result) = 0;
  virtual void SendMessageToMember(const std::string& tableId, const std::string& memberID,
                                   const std::string& zipData, OnResult<bool> result) = 0;
  virtual void UpdateClanData(const std::string& clan, const std::string& teamName, const ClanData& clanData,
                              OnResult<bool> result) = 0;
  virtual void UpdateAvatarUrl(const std::string& clanName, const std::string& playerId,
                               OnResult<bool> result) = 0;
  // Changes nothing, and says so: the logo goes with the record, by UpdateClanData.
  virtual void UpdateGroupLogo(int backgroundIndex, int frameIndex, int iconIndex, OnResult<bool> result) = 0;

  // --- leaving ---

  // An owner first hands the team over, or dissolves it when nobody else is in it.
  virtual void LeaveClan(const std::string& clanID, OnResult<LeaveClanResult> result) = 0;
  virtual void RemoveClanMember(const std::string& entityID, const std::string& clanID,
                                OnResult<RemoveClanMemberResult> result) = 0;
  virtual void RemoveClanMemberFromClanData(const std::string& entityId, const std::string& clanId,
                                            const std::string& playerId, OnResult<bool> result) = 0;

 protected:
  ~IClan() = default;
};

}  // namespace game
