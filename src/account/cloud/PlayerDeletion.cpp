/*
 * Reads the row, deletes it if there is one, and only then has the signed-in player leave the
 * team. A failed read or deletion ends the chain with false, and the team is left alone.
 */
#include "account/cloud/PlayerDeletion.h"

#include "account/backend/PfProfile.h"
#include "account/players/PfUserDataClass.h"
#include "account/teams/IGroupService.h"
#include "foundation/services/ServiceLocator.h"

namespace game {
namespace {

void LeaveTeam(std::function<void(bool)> callback) {
  // Having no team counts as success. The check also has to come before `ClanData` is dereferenced
  // below.
  if (!PfUserDataClass::HasClan()) return callback(true);
  ServiceLocator::Instance().GetService<IGroupService>().LeaveClan(
      (*PfUserDataClass::ClanData)->clanId,
      [callback](const LeaveClanResult& result) { callback(result.IsSuccess); });
}

}  // namespace

void DeletePlayerDataFromAzure(const std::string& rowKey, std::function<void(bool)> callback) {
  // The key and the callback are captured by value, as the answer may come after the caller's own
  // are gone.
  PfModule::Get<PfProfile>().GetProfileFromAzure(rowKey, [rowKey, callback](const PfGetRowResult& read) {
    if (!read.IsSuccess) return callback(false);
    // An earlier try may have deleted the row and then failed to leave.
    if (read.Row.IsNull()) return LeaveTeam(callback);
    PfModule::Get<PfProfile>().DeleteProfileFromAzure(rowKey, [callback](bool isDeleted) {
      if (!isDeleted) return callback(false);
      LeaveTeam(callback);
    });
  });
}

}  // namespace game
