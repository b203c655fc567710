#include "account/cloud/RecordSync.h"

#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/loading/LoadingScreenLoader.h"
#include "account/cloud/CloudSync.h"
#include "account/cloud/VuvavedDynamoDB.h"
#include "account/players/PfUserDataClass.h"
#include "engine/device/Device.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/saving/RecordMerge.h"
#include "playerdata/saving/Topics.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

// In real seconds, after a sync that failed, and for who has waited for one's end to go on first.
constexpr double kPause = 60, kMoment = 0.1;
// While another device writes the row between this one's reading and its writing.
constexpr int kMostTries = 3;
// Another device may have been played meanwhile.
const engine::TimeSpan kLongAway = engine::TimeSpan::FromMinutes(5);

}  // namespace

ENGINE_COMPONENT(RecordSync);

void RecordSync::OnCreate() {
  Saves().SyncAsked.Add(this, &RecordSync::Begin);
  shooter::LoadingScreenLoader::AddPreparation(
      [self = engine::Ref(this)](const std::string& scene) { return self->PrepareScene(scene); });
}

VuvavedSaveService& RecordSync::Saves() const {
  return *Object().Get<VuvavedSaveService>();
}

bool RecordSync::MaySync() const {
  return !*BaseSaveService::isStopped && VuvavedDynamoDB::Instance() && engine::Device::Instance().isOnline();
}

void RecordSync::Begin(Callback callback) {
  VuvavedSaveService& saves = Saves();
  saves.playerData.device.isSyncDue = true;
  if (saves.isSyncingPlayerData || !MaySync()) {
    if (callback) callback(false, {});
    return;
  }
  StartRoutine(Run(std::move(callback)));
  PfUserDataClass::SendStatistics();
}

void RecordSync::OnUpdate() {
  const bool isDue = Saves().playerData.device.isSyncDue && engine::Time::Real() >= next_;
  if (isDue && !Saves().isSyncingPlayerData && MaySync()) Begin({});
}

void RecordSync::OnPause(bool isPaused) {
  const engine::DateTime now = engine::DateTime::UtcNow();
  if (isPaused) pausedAt_ = now;
  if (!isPaused && now - pausedAt_ > kLongAway) Saves().playerData.device.isSyncDue = true;
}

engine::Routine RecordSync::Run(Callback callback) {
  VuvavedSaveService& saves = Saves();
  saves.isSyncingPlayerData = true;
  saves.playerData.device.isSyncDue = false;
  bool isSuccessful = false, isOutdated = true;
  for (int tries = 0; isOutdated && tries < kMostTries; ++tries) {
    CloudSync sync(saves, *VuvavedDynamoDB::Instance());
    try {
      co_await sync.Run();
    } catch (const std::exception& error) {
      LogIt::Error(this, "The sync broke off: " + Describe(error));
    }
    if (sync.merged) Receive(sync.merged);
    isSuccessful = sync.isSuccessful;
    isOutdated = sync.isOutdated && MaySync();
  }
  saves.isSyncingPlayerData = false;
  // Who has asked for another meanwhile, such as a new user, gets it at once.
  bool& isDue = saves.playerData.device.isSyncDue;
  next_ = engine::Time::Real() + (isSuccessful || isDue ? kMoment : kPause);
  isDue = isDue || !isSuccessful;
  if (isSuccessful) {
    *VuvavedSaveService::cloudSyncSuccessful = true;
    PfUserDataClass::SaveUserStatistics();
    Synced();
  }
  if (callback) callback(isSuccessful, {});
}

void RecordSync::Receive(std::shared_ptr<const VuvavedPlayerData> synced) {
  const VuvavedPlayerData& record = Saves().playerData;
  const bool isAnotherGame = synced->playerId != record.playerId;
  const int levels = record.highestLevelCompletedIndex;
  received_ = std::move(synced);
  if (isInPlay_ && !isAnotherGame) return;
  PutIntoPlay();
  if (record.highestLevelCompletedIndex != levels) LevelsChanged();
}

// Not on the way into a level: whom another device's victory has freed is met in the village, and before the
// next one.
engine::Routine RecordSync::PrepareScene(std::string sceneName) {
  isInPlay_ = sceneName != "Title";
  if (sceneName != shooter::BaseGameInitializer::kGameplayScene) PutIntoPlay();
  co_return;
}

// The game went on since the sync has merged the record, so its result is merged once more. The sync has
// noted the topics that it sent, so what was changed since then stays. By another `device.id` another record
// was loaded meanwhile.
void RecordSync::PutIntoPlay() {
  const auto synced = std::exchange(received_, nullptr);
  VuvavedPlayerData& record = Saves().playerData;
  if (!synced || synced->device.id != record.device.id) return;
  VuvavedPlayerData merged = MergePlayerData(record, *synced);
  merged.playerId = synced->playerId;
  merged.device = std::move(record.device);
  merged.device.NoteSync(Topics::FingerprintsOf(*synced));
  merged.device.hasMetCloud = true;
  record = std::move(merged);
}

}  // namespace game
