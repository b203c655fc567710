// How the developers' tools delete a player.

#include "account/backend/PfProfile.h"
#include "account/cloud/VuvavedDynamoDB.h"
#include "account/players/PfUserDataClass.h"
#include "account/teams/IGroupService.h"
#include "foundation/services/ServiceLocator.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

void LeaveTeam(std::function<void(bool)> callback) {
  if (!PfUserDataClass::HasClan()) return callback(true);
  ServiceLocator::Instance().GetService<IGroupService>().LeaveClan(
      (*PfUserDataClass::ClanData)->clanId,
      [callback](const LeaveClanResult& result) { callback(result.IsSuccess); });
}

}  // namespace

void VuvavedSaveService::DeletePlayerDataFromServer(const std::string& playerId,
                                                    std::function<void(bool)> callback) {
  if (Dynamo()) return Dynamo()->DeletePlayerById(std::move(callback), playerId);
  if (callback) callback(false);
}

void VuvavedSaveService::DeletePlayerDataFromAzure(const std::string& playerId,
                                                   std::function<void(bool)> callback) {
  if (!callback) callback = [](bool) {};
  PfModule::Get<PfProfile>().GetProfileFromAzure(playerId, [playerId, callback](const PfGetRowResult& read) {
    if (!read.IsSuccess) return callback(false);
    // An earlier try may have deleted the row and then failed to leave.
    if (read.Row.IsNull()) return LeaveTeam(callback);
    PfModule::Get<PfProfile>().DeleteProfileFromAzure(playerId, [callback](bool isDeleted) {
      if (!isDeleted) return callback(false);
      LeaveTeam(callback);
    });
  });
}

}  // namespace game
