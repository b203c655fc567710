/*
 * Turns each team operation into a call of a named server function with one JSON object as its
 * parameter. The methods assemble that object and pass it with both callbacks to Run, which hands
 * them to the shared Backend; the answer goes to the caller undecoded. Most values come from the
 * arguments, but AcceptClanInvite reads the signed-in player's cached data. Only CreateClan can
 * report a failure itself, before any call is made.
 */
#include "account/teams/calls/FabClan.h"

#include "account/backend/AzureFunctions.h"
#include "account/backend/PfConstants.h"
#include "account/backend/PfProfile.h"
#include "account/players/PfUserDataClass.h"
#include "account/statistics/PlayfabUtils.h"
#include "account/teams/calls/ClanCalls.h"
#include "online/backend/client/Backend.h"

namespace game {
namespace {

using engine::Json;

// The callbacks are moved on to the backend, so a caller must not use its own after this.
void Run(const char* function, Json::Object parameter, IFabClan::OnFunction onAnswer, OnFailed onFailed) {
  online::Backend::Instance().Call(online::calls::kRunFunction,
                                   {.name = function, .parameter = Json::MakeObject(std::move(parameter))},
                                   std::move(onAnswer), std::move(onFailed));
}

// Read anew for every call, so a context that was renewed in between is the one sent. Functions
// whose parameters lack this member get no player context from here.
Json::Member Auth() {
  return {"AuthContext", PlayfabUtils::ToJson(*PfProfile::AuthenticationContext)};
}

}  // namespace

void FabClan::CreateClan(const CreateClanRequest& request, OnFunction onAnswer, OnFailed onFailed) {
  // The record travels as one encoded string, the form in which DecodeTeam reads a team back.
  const std::string record = online::PlayFabDataModule::PrepareSaveData(request.CustomData);
  // An empty string means that the encoding failed. Going on would ask the server for a team
  // without a record. The failure callback runs before this method returns, and it may be null.
  if (record.empty()) {
    if (onFailed) onFailed({online::BackendErrorCode::MalformedCall, "The team's record cannot be encoded"});
    return;
  }
  // The name is sent by itself as well as inside the record, and both come from the same
  // CustomData, so they agree.
  Run(AzureFunctions::CreateClanFunction,
      {{"Name", request.CustomData.clanName},
       {"CustomData", record},
       {"EntityID", request.PlayerEntity.id},
       {"EntityType", request.PlayerEntity.type},
       Auth()},
      std::move(onAnswer), std::move(onFailed));
}

void FabClan::RemoveClan(const std::string& clanID, const std::string& clanName, OnFunction onAnswer,
                         OnFailed onFailed) {
  Run(AzureFunctions::RemoveClanMethod, {{"ClanID", clanID}, {"ClanName", clanName}, Auth()},
      std::move(onAnswer), std::move(onFailed));
}

// ProfileId is the separate argument here, and member.entityID isn't read. UpdateClanMemberData
// sends member.entityID under that key instead.
void FabClan::AddUserToClan(const std::string& clanId, const std::string& profileId, const ClanMember& member,
                            OnFunction onAnswer, OnFailed onFailed) {
  Run(AzureFunctions::AddUserToClanMethod,
      {{"ProfileId", profileId},
       {"ClanId", clanId},
       {"PlayerId", member.playerId},
       {"DisplayName", member.displayName},
       {"Role", member.playerRole},
       {"Level", member.playerLevel},
       {"Score", member.playerScore},
       Auth(),
       {"BackgroundIndex", member.backgroundIndex},
       {"FrameIndex", member.frameIndex},
       {"ProfileIndex", member.profileIndex}},
      std::move(onAnswer), std::move(onFailed));
}

// Sends the settings one by one and not as an encoded record, so a new field of ClanData reaches
// the server only if it is added here. The open flag goes as a number, 1 or 0.
void FabClan::UpdateClanData(const std::string& clanId, const std::string& teamName, const ClanData& clanData,
                             OnFunction onAnswer, OnFailed onFailed) {
  Run(AzureFunctions::UpdateClanData,
      {{"ClanId", clanId},
       {"TeamName", teamName},
       {"Open", clanData.isOpen ? 1 : 0},
       {"Background", clanData.clanBackground},
       {"Frame", clanData.clanFrame},
       {"Icon", clanData.clanIcon},
       {"MinimumLevel", clanData.playerMinimumLevel},
       {"Description", clanData.clanDescription}},
      std::move(onAnswer), std::move(onFailed));
}

// Shares its server function with RemoveClanMemberFromClanData. This form names the member by
// PlayerId and adds the score.
void FabClan::RemovePlayerFromClan(const std::string& clanId, const std::string& playerId, int score,
                                   OnFunction onAnswer, OnFailed onFailed) {
  Run(AzureFunctions::RemoveClanMember, {{"ClanId", clanId}, {"PlayerId", playerId}, {"Score", score}},
      std::move(onAnswer), std::move(onFailed));
}

void FabClan::UpdatePlayerStatistic(const std::string& player, const std::string& clan,
                                    const std::string& statisticName, int value, OnFunction onAnswer,
                                    OnFailed onFailed) {
  Run(AzureFunctions::UpdatePlayerStatistic,
      {{"PlayerId", player}, {"ClanId", clan}, {"StatisticName", statisticName}, {"Value", value}},
      std::move(onAnswer), std::move(onFailed));
}

// The answer is a list of rows whose RawData still has to be decoded one by one.
void FabClan::GetClanMember(const std::string& clanID, OnFunction onAnswer, OnFailed onFailed) {
  Run(AzureFunctions::GetClanMembersMethod, {{"ClanID", clanID}, Auth()}, std::move(onAnswer),
      std::move(onFailed));
}

// PfClan reads this answer as rows of RequestLivesTable and drops the expired ones itself.
void FabClan::GetRequestLives(const std::string& clanID, OnFunction onAnswer, OnFailed onFailed) {
  Run(AzureFunctions::GetRequestLivesMethod, {{"ClanID", clanID}, Auth()}, std::move(onAnswer),
      std::move(onFailed));
}

// Apart from the two ids, everything describes the signed-in player as cached now, so those values
// should be current before the call. The role is Member whatever the invitation said, and a level
// of -1 is sent as 0.
void FabClan::AcceptClanInvite(const std::string& clanID, const std::string& entityID, OnFunction onAnswer,
                               OnFailed onFailed) {
  Run(AzureFunctions::AcceptClanInviteMethod,
      {{"ClanID", clanID},
       {"EntityID", entityID},
       {"DisplayName", *PfUserDataClass::PlayerName},
       {"Role", static_cast<int>(ClanRole::Member)},
       {"Level", clan::LevelInTeam()},
       {"Score", PfUserDataClass::GetStatistic(PfConstants::PlayerGroupScoreKey)},
       Auth(),
       {"BackgroundIndex", PfUserDataClass::GetStatistic(PfConstants::PlayerBaseShield)},
       {"FrameIndex", PfUserDataClass::GetStatistic(PfConstants::PlayerFrameShield)},
       {"ProfileIndex", PfUserDataClass::GetStatistic(PfConstants::PlayerBaseAvatar)}},
      std::move(onAnswer), std::move(onFailed));
}

void FabClan::GetClanJoinRequests(const std::string& clanID, OnFunction onAnswer, OnFailed onFailed) {
  Run(AzureFunctions::GetClanJoinRequestsMethod, {{"ClanID", clanID}, Auth()}, std::move(onAnswer),
      std::move(onFailed));
}

// Sends only ids, with no name, role or statistics of the new member, unlike AcceptClanInvite and
// AddUserToClan.
void FabClan::AcceptGroupApplication(const std::string& clanID, const std::string& entityID,
                                     const std::string& playerID, OnFunction onAnswer, OnFailed onFailed) {
  Run(AzureFunctions::AcceptGroupJoinRequestMethod,
      {{"ClanID", clanID}, {"EntityID", entityID}, {"PlayerID", playerID}, Auth()}, std::move(onAnswer),
      std::move(onFailed));
}

// Some keys differ from those of AddUserToClan for the same fields: displayName is UserName here
// and DisplayName there, and backgroundIndex is Background here and BackgroundIndex there. The two
// lists can't be swapped.
void FabClan::UpdateClanMemberData(const std::string& clanId, const ClanMember& member, OnFunction onAnswer,
                                   OnFailed onFailed) {
  Run(AzureFunctions::UpdateClanMemberDataMethod,
      {{"ClanId", clanId},
       {"PlayerId", member.playerId},
       {"UserName", member.displayName},
       {"Role", member.playerRole},
       {"ProfileId", member.entityID},
       {"Background", member.backgroundIndex},
       {"Frame", member.frameIndex},
       {"Profile", member.profileIndex},
       {"Level", member.playerLevel},
       {"Score", member.playerScore},
       Auth()},
      std::move(onAnswer), std::move(onFailed));
}

// Names the member by EntityId and sends no score.
void FabClan::RemoveClanMemberFromClanData(const std::string& entityId, const std::string& clanId,
                                           OnFunction onAnswer, OnFailed onFailed) {
  Run(AzureFunctions::RemoveClanMember, {{"ClanId", clanId}, {"EntityId", entityId}}, std::move(onAnswer),
      std::move(onFailed));
}

void FabClan::UpdateAvatarUrl(const std::string& clanName, const std::string& playerId, OnFunction onAnswer,
                              OnFailed onFailed) {
  Run(AzureFunctions::UpdateAvatarUrlMethod, {{"PlayerId", playerId}, {"ClanName", clanName}},
      std::move(onAnswer), std::move(onFailed));
}

void FabClan::GetUserClan(const std::string& entityID, OnFunction onAnswer, OnFailed onFailed) {
  // This function takes the entity as a nested object with Id and Type, not as flat keys like the
  // others.
  const Json entity = Json::MakeObject({{"Id", entityID}, {"Type", PfConstants::EntityPlayerType}});
  Run("listGroupMembershipForThePlayer", {{"entity", entity}}, std::move(onAnswer), std::move(onFailed));
}

}  // namespace game
