/*
 * Declares the abstract interface through which game code founds, finds, joins, manages and leaves
 * teams. Nearly the whole contract is asynchronous: an operation returns nothing and hands its
 * outcome to an OnResult callback, so a caller carries on from the callback, not from the line
 * after the call. IsInGroup is the exception and answers by return value. Teams are named by
 * string id, and people by an entity id, a player id or both, depending on the operation.
 */
#pragma once

#include "account/backend/PfModule.h"
#include "account/teams/ClanResults.h"

namespace game {

// What the game does with teams; found in the ServiceLocator. But for the last two, IClan tells what each
// operation does.
class IGroupService {
 public:
  virtual ~IGroupService() = default;

  // The request comes by value, so an implementation can fill in fields without touching the
  // caller's copy. PfClan, for one, overwrites the owner and the player's entity.
  virtual void CreateClan(CreateClanRequest request, OnResult<CreateClanResult> callback) = 0;
  virtual void GetClanInfo(const std::string& clanID, bool cacheClanInfo,
                           OnResult<GetClanInfoResult> callback) = 0;
  virtual void GetClanList(OnResult<GetClanListResult> callback) = 0;
  // In PfClan, completeClanData changes what the same Clans map holds: the team's record as JSON
  // text instead of its name. The caller must remember which form it asked for.
  virtual void SearchClanByName(const std::string& clanName, OnResult<GetClanListResult> callback,
                                bool completeClanData) = 0;
  virtual void JoinClanRequest(const std::string& clanID, OnResult<JoinClanResult> callback) = 0;
  virtual void LeaveClan(const std::string& clanID, OnResult<LeaveClanResult> callback) = 0;
  virtual void InviteUser(const std::string& clanID, const std::string& userEntityID,
                          OnResult<InviteToClanResult> callback) = 0;
  virtual void GetUserInvitations(OnResult<GetUserInvitationsResult> callback) = 0;
  virtual void DeclineClanInvite(const std::string& clanID, OnResult<DeclineInviteResult> callback) = 0;
  virtual void AcceptClanInvitation(const std::string& clanID, OnResult<AcceptClanInviteResult> callback) = 0;
  virtual void GetClanUsersJoinRequests(const std::string& clanID,
                                        OnResult<GetClanRequestedUsersResult> callback) = 0;
  // Here the entity comes before the team, while InviteUser and KickPlayerFromClan take the team
  // first. All are strings, so swapped arguments still compile.
  virtual void AcceptUserJoinRequest(const std::string& entityID, const std::string& clanID,
                                     const std::string& playerID,
                                     OnResult<AcceptDeclineUserRequestResult> callback) = 0;
  virtual void DeclineUserJoinRequest(const std::string& entityID, const std::string& clanID,
                                      OnResult<AcceptDeclineUserRequestResult> callback) = 0;
  // `value` is a ClanRole.
  virtual void UpdateMemberRole(const std::string& clanID, const std::string& playerId, int value,
                                OnResult<UpdateRoleResult> callback) = 0;
  virtual void GetClanMembers(const std::string& clan, OnResult<GetClanMembershipsResult> callback) = 0;
  virtual void AddUserToClan(const std::string& clanId, const std::string& profileId,
                             const ClanMember& member, OnResult<JoinClanResult> callback) = 0;
  virtual void SetOrUpdateMemberClanData(const std::string& clanTeam, const ClanMember& dataKey,
                                         OnResult<UpdateClanDataResult> callback) = 0;
  virtual void UpdateClanData(const std::string& clan, const std::string& teamName, const ClanData& clanData,
                              OnResult<bool> callback) = 0;
  virtual void GetClanInvitationList(OnResult<GetClanInvitationsResult> callback) = 0;

  // Reports whether the member is out.
  virtual void KickPlayerFromClan(const std::string& clanID, const std::string& entityID,
                                  const std::string& playerID, OnResult<bool> callback) = 0;
  // Whether the player is in a team, whichever id is given, as long as one is.
  virtual bool IsInGroup(const std::string& clanId) const = 0;
};

}  // namespace game
