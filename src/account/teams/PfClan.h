#pragma once

#include <cstdint>
#include <string_view>

#include "account/teams/IClan.h"

namespace game {

class IFabAzure;
class IFabClan;
class IFabEntity;
class IFabGroup;
class IProfile;
struct GetStatisticsResult;
struct RequestInfo;

// The team module: `PfModule::Get<PfClan>()`. On the back-end a team is both a group and rows in tables; this
// hides that, and keeps the team of PfUserDataClass in step with what the server did.
class PfClan : public PfModule, public IClan {
 public:
  // The most that one request collects.
  static constexpr int kMaxRequestedLives = 3;

  IFabGroup* FabGroup = nullptr;
  IFabClan* FabClan = nullptr;
  IFabAzure* FabAzure = nullptr;
  IProfile* Profile = nullptr;
  // Our back-end keeps no objects on entities, so nothing binds it.
  IFabEntity* FabEntity = nullptr;

  void CreateClan(CreateClanRequest request, OnResult<CreateClanResult> result) override;
  engine::Task<> GetClanInfo(std::string clanID, bool cacheClanInfo,
                             OnResult<GetClanInfoResult> result) override;
  void GetClanList(OnResult<GetClanListResult> result) override;
  void SearchClanByName(const std::string& clanName, OnResult<GetClanListResult> result,
                        bool completeData) override;
  void JoinClanRequest(const std::string& clanID, OnResult<JoinClanResult> result) override;
  void AddUserToClan(const std::string& clanId, const std::string& profileId, const ClanMember& member,
                     OnResult<JoinClanResult> result) override;
  void GetClanMembers(const std::string& clanID, OnResult<GetClanMembershipsResult> result) override;
  engine::Task<> GetClanNameByClanID(const std::string& clanID, OnResult<PfGetClanName> result) override;
  void InviteUser(const std::string& clanID, const std::string& entityID,
                  OnResult<InviteToClanResult> result) override;
  void GetUserInvitations(OnResult<GetUserInvitationsResult> result) override;
  void GetClanInvitationList(OnResult<GetClanInvitationsResult> result) override;
  void DeclineClanInvite(const std::string& clanID, OnResult<DeclineInviteResult> result) override;
  void AcceptClanInvitation(const std::string& clanID, OnResult<AcceptClanInviteResult> result) override;
  void GetClanUsersJoinRequests(const std::string& clanID,
                                OnResult<GetClanRequestedUsersResult> result) override;
  void AcceptUserJoinRequest(const std::string& entityID, const std::string& clanID,
                             const std::string& playerID,
                             OnResult<AcceptDeclineUserRequestResult> result) override;
  void DeclineUserJoinRequest(const std::string& entityID, const std::string& clanID,
                              OnResult<AcceptDeclineUserRequestResult> result) override;
  void UpdateRoleMember(const std::string& clanID, const std::string& playerID, int value,
                        OnResult<UpdateRoleResult> result) override;
  void CreateRole(ClanRole roleID, const std::string& roleName, const std::string& clanID,
                  OnResult<RoleCreationResult> result) override;
  void UpdateRole(ClanRole roleID, const std::string& roleName, const std::string& clanID,
                  OnResult<RoleUpdateResult> result) override;
  void SetOrUpdateClanData(const std::string& clanID, const std::string& data,
                           OnResult<UpdateClanDataResult> result) override;
  void SetOrUpdateClanData(const std::string& clanID, const std::string& dataKey,
                           const std::string& dataValue, OnResult<UpdateClanDataResult> result) override;
  void SetOrUpdateClanData(const std::string& clanID, const online::TextMap& values,
                           OnResult<UpdateClanDataResult> result) override;
  void DeleteClanObjects(const std::string& clanID, OnResult<UpdateClanDataResult> result) override;
  void SetOrUpdateMemberClanData(const std::string& clanID, const ClanMember& member,
                                 OnResult<UpdateClanDataResult> result) override;
  void GetClanDataFromAzure(const std::string& clanId, bool isPlayerTeam, OnClanData result) override;
  void SendMessageToMember(const std::string& tableId, const std::string& memberID,
                           const std::string& zipData, OnResult<bool> result) override;
  void UpdateClanData(const std::string& clan, const std::string& teamName, const ClanData& clanData,
                      OnResult<bool> result) override;
  void UpdateAvatarUrl(const std::string& clanName, const std::string& playerId,
                       OnResult<bool> result) override;
  void UpdateGroupLogo(int backgroundIndex, int frameIndex, int iconIndex, OnResult<bool> result) override;
  void LeaveClan(const std::string& clanID, OnResult<LeaveClanResult> result) override;
  void RemoveClanMember(const std::string& entityID, const std::string& clanID,
                        OnResult<RemoveClanMemberResult> result) override;
  void RemoveClanMemberFromClanData(const std::string& entityId, const std::string& clanId,
                                    const std::string& playerId, OnResult<bool> result) override;

  void SetOrUpdateMemberData(const std::string& tableId, const std::string& memberID, const std::string& data,
                             OnResult<UpdateClanDataResult> result);
  void DeleteClanWarsMemberMessage(const std::string& tableId, const std::string& memberID,
                                   OnResult<bool> result);
  void LeaveFromPlayFabGroup(const std::string& clanID, OnResult<LeaveClanResult> result);
  void RemoveClan(const std::string& clanID, const std::string& clanName, OnResult<RemoveClanResult> result);

  // Asks the team for lives, in place of an earlier request. `expires` is in ticks, and 0 after a failure.
  void SendRequestHearts(OnResult<RequestHeartsResult> result);
  // Counts the life in `playerInfo` at once. The sender's reward is the caller's.
  void SendHeartToPlayer(RequestInfo& playerInfo, OnResult<SendHeartResult> result);
  // The requests that still stand; the expired ones are deleted.
  void GetRequestLives(OnResult<GetRequestLivesResult> result);
  void DeleteRequestLives(const std::string& playerId, std::function<void()> done);

  // Adds `score` to the total of the members' levels.
  static void UpdateGroupScore(const std::string& clanId, int score);
  // 0 for a statistic that the team doesn't have.
  static int GetClanScoreFromGroupLevelScore(const std::string& key, const GetStatisticsResult& scoreResult,
                                             const ClanData& clanData);
  // In the cached list, until that is next replaced; null for who isn't in it.
  static ClanMember* GetClanMember(const std::string& playerID);
  // Of a table's row given as JSON; empty where it has none.
  static std::string GetRawDataField(std::string_view rawData);

 protected:
  void Init() override;

 private:
  void WriteRequest(const RequestInfo& request, OnResult<SendHeartResult> result);
  void ReportWithScores(const ClanData& stored, bool cacheClanInfo, OnResult<GetClanInfoResult> result);
  engine::Task<> Leave(std::string clanID, OnResult<LeaveClanResult> result);
  engine::Task<ClanIdResult> Dissolve(std::string clanID);
};

}  // namespace game
