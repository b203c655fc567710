#include "engine/machine/Device.h"
#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ChallengeManager.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/ServiceLocator.h"
#include "playerdata/backend/PfProfile.h"
#include "playerdata/cloud/CloudSync.h"
#include "playerdata/saving/SavingStop.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "social/players/PfUserDataClass.h"
#include "social/teams/IGroupService.h"

// What the save service does with the cloud.
namespace game {
namespace {

void UpdateAnalytics() {
  Analytics::UpdatePlayerInventory();
  Analytics::UpdateBoosterInventory();
  Analytics::UpdateCoinCurrency();
  Analytics::UpdateWumpleberryCurrency();
}

engine::Routine Sync(VuvavedSaveService& service, VuvavedDynamoDB& client,
                     VuvavedSaveService::SyncCallback callback) {
  service.isSyncingPlayerData = true;
  service.isSyncDue = false;
  const std::string user = service.UserId();
  CloudSync sync(service, client);
  try {
    co_await sync.Run();
  } catch (const std::exception& error) {
    LogIt::Error(&service, "The sync broke off: " + Describe(error));
  }
  service.isSyncingPlayerData = false;
  if (sync.isSuccessful) {
    *VuvavedSaveService::cloudSyncSuccessful = true;
    UpdateAnalytics();
    // Only now the device knows how far the player has come.
    PfUserDataClass::SaveUserStatistics();
    ChallengeManager::SendProgress();
    AreaChallengeManager::SendProgress();
  }
  if (callback) callback(sync.isSuccessful, {});

  // Who has waited for the end goes on first, and may sync as well. Who has changed the user will.
  co_await engine::NextFrame();
  if (service.isSyncDue && service.UserId() == user) service.SyncPlayerData();
}

void LeaveTeam(std::function<void(bool)> callback) {
  if (!PfUserDataClass::HasClan()) return callback(true);
  ServiceLocator::Instance().GetService<IGroupService>().LeaveClan(
      (*PfUserDataClass::ClanData)->clanId,
      [callback](const LeaveClanResult& result) { callback(result.IsSuccess); });
}

}  // namespace

VuvavedDynamoDB* VuvavedSaveService::Dynamo() {
  return VuvavedDynamoDB::Instance();
}

bool VuvavedSaveService::MaySync() {
  return !*isSavingStopped && Dynamo() && engine::Device::Instance().isOnline();
}

engine::Routine VuvavedSaveService::AwaitSync(double limit) {
  const double end = engine::Time::Real() + limit;
  while ((isSyncingPlayerData || (isSyncDue && MaySync())) && engine::Time::Real() < end)
    co_await engine::NextFrame();
}

void VuvavedSaveService::SyncPlayerData(SyncCallback callback) {
  if (isSyncingPlayerData || !MaySync()) {
    if (callback) callback(false, {});
    return;
  }
  StartRoutine(Sync(*this, *Dynamo(), std::move(callback)));
  PfUserDataClass::SendStatistics();
}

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
