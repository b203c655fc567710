#include "engine/device/Device.h"
#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ChallengeManager.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/ServiceLocator.h"
#include "playerdata/backend/PfProfile.h"
#include "playerdata/cloud/CloudSync.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "social/players/PfUserDataClass.h"
#include "social/teams/IGroupService.h"

// What the save service does with the cloud.
namespace game {
namespace {

// In real seconds, after a sync that failed, and for who has waited for one's end to go on first.
constexpr double kPause = 60, kMoment = 0.1;
// While another device writes the row between this one's reading and its writing.
constexpr int kMostTries = 3;

void UpdateAnalytics() {
  Analytics::UpdatePlayerInventory();
  Analytics::UpdateBoosterInventory();
  Analytics::UpdateCoinCurrency();
  Analytics::UpdateWumpleberryCurrency();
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
  return !*isStopped && Dynamo() && engine::Device::Instance().isOnline();
}

void VuvavedSaveService::SyncPlayerData(SyncCallback callback) {
  playerData.device.isSyncDue = true;
  if (isSyncingPlayerData || !MaySync()) {
    if (callback) callback(false, {});
    return;
  }
  StartRoutine(Sync(std::move(callback)));
  PfUserDataClass::SendStatistics();
}

engine::Routine VuvavedSaveService::Sync(SyncCallback callback) {
  isSyncingPlayerData = true;
  playerData.device.isSyncDue = false;
  bool isSuccessful = false, isOutdated = true;
  for (int tries = 0; isOutdated && tries < kMostTries; ++tries) {
    CloudSync sync(*this, *Dynamo());
    try {
      co_await sync.Run();
    } catch (const std::exception& error) {
      LogIt::Error(this, "The sync broke off: " + Describe(error));
    }
    isSuccessful = sync.isSuccessful;
    isOutdated = sync.isOutdated && MaySync();
  }
  isSyncingPlayerData = false;
  // Who has asked for another meanwhile, such as a new user, gets it at once.
  bool& isDue = playerData.device.isSyncDue;
  nextSync_ = engine::Time::Real() + (isSuccessful || isDue ? kMoment : kPause);
  isDue = isDue || !isSuccessful;
  if (isSuccessful) {
    *cloudSyncSuccessful = true;
    UpdateAnalytics();
    // Only now the device knows how far the player has come.
    PfUserDataClass::SaveUserStatistics();
    ChallengeManager::SendProgress();
    AreaChallengeManager::SendProgress();
  }
  if (callback) callback(isSuccessful, {});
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
