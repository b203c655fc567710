#include "playerdata/saving/VuvavedSaveService.h"

#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/loading/LoadingScreenLoader.h"
#include "content/placeables/CollectionLocationDatabase.h"
#include "engine/data/Crypto.h"
#include "engine/device/Device.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/record/Books.h"
#include "playerdata/repair/RecordClock.h"
#include "playerdata/saving/RecordMerge.h"
#include "playerdata/saving/Topics.h"
#include "village/hud/OutdatedVillage.h"

namespace game {
namespace {

const engine::TimeSpan kLongAway = engine::TimeSpan::FromMinutes(5);

}  // namespace

ENGINE_COMPONENT(VuvavedSaveService);

void VuvavedSaveService::CreateInstance() {
  auto made = engine::Load<engine::Template>("VuvavedSaveService");
  if (!made) return LogIt::Error("VuvavedSaveService", "There is no template VuvavedSaveService");
  engine::GameObject& object = engine::Instantiate(made);
  engine::KeepAcrossScenes(object);
  SetInstance(object.Get<VuvavedSaveService>());
}

VuvavedPlayerData VuvavedSaveService::NewSave() {
  VuvavedPlayerData record;
  record.hearts = 5;
  record.highestLevelCompletedIndex = -2;
  record.UnlockedCollectionLocations = {kDefaultLocation};
  record.unlockedNPCs = {"TuvoWumple", "WumpleHouseBlueDecor"};
  auto place = [&](const std::string& id, const std::string& uniqueId, int2 tile) {
    record.placematPositions.Edit().emplace_back(uniqueId, id, kDefaultLocation, tile, false);
  };
  place("TuvoWumple", "TuvoWumple", {30, 5});
  // As every merge names it: a house that changes its name is lost to the village that shows it.
  place("WumpleHouse", NpcPlacematData::FirstUniqueId("WumpleHouse"), {33, 23});
  place("Zinnet", "Zinnet", {28, 5});
  return record;
}

VuvavedPlayerData VuvavedSaveService::GetNewSave() const {
  VuvavedPlayerData record = NewSave();
  record.device.TakeNewName();
  return record;
}

const std::string& VuvavedSaveService::GetHashedDeviceId() {
  static engine::PerRun<std::string> hashed(
      [] { return engine::ToHex(engine::Sha256(engine::Device::Instance().id())); });
  return *hashed;
}

void VuvavedSaveService::Init() {
  BaseSaveService::Init();
  playerData.ConvertCoinsToWumpleberries();
  playerData.CorrectUnlockedLocations(CollectionLocationDatabase::Instance());
  shooter::LoadingScreenLoader::AddPreparation(
      [self = engine::Ref(this)](const std::string& sceneName) { return self->PrepareScene(sceneName); });
}

void VuvavedSaveService::Save(bool shouldSync) {
  BaseSaveService::Save(shouldSync);
  if (shouldSync) SyncPlayerData();
}

void VuvavedSaveService::OnUpdate() {
  if (PutDatesRight(playerData)) Save(false);
  if (playerData.device.isSyncDue && !isSyncingPlayerData && engine::Time::Real() >= nextSync_ && MaySync())
    SyncPlayerData();
}

void VuvavedSaveService::OnPause(bool isPaused) {
  const engine::DateTime now = engine::DateTime::UtcNow();
  if (isPaused) {
    pausedAt_ = now;
    Save(false);
  } else if (now - pausedAt_ > kLongAway) {
    // Another device may have been played meanwhile.
    playerData.device.isSyncDue = true;
  }
}

// --- what a sync has brought ---

void VuvavedSaveService::Receive(std::shared_ptr<const VuvavedPlayerData> synced) {
  const bool isAnotherGame = synced->playerId != playerData.playerId;
  const int levels = playerData.highestLevelCompletedIndex;
  received_ = std::move(synced);
  if (isInPlay_ && !isAnotherGame) return;
  PutIntoPlay();
  if (playerData.highestLevelCompletedIndex != levels) StartRoutine(OpenVillageAnew());
}

// Not on the way into a level: whom another device's victory has freed is met in the village, and before the
// next one.
engine::Routine VuvavedSaveService::PrepareScene(std::string sceneName) {
  isInPlay_ = sceneName != "Title";
  if (sceneName != shooter::BaseGameInitializer::kGameplayScene) PutIntoPlay();
  co_return;
}

// The game went on since the sync has merged the record, so its result is merged once more. The sync has
// noted the topics that it sent, so what was changed since then stays. By another `device.id` another record
// was loaded meanwhile.
void VuvavedSaveService::PutIntoPlay() {
  const auto synced = std::exchange(received_, nullptr);
  if (!synced || synced->device.id != playerData.device.id) return;
  WriteBook(playerData);
  VuvavedPlayerData merged = MergePlayerData(playerData, *synced);
  merged.playerId = synced->playerId;
  merged.device = std::move(playerData.device);
  merged.device.NoteSync(Topics::FingerprintsOf(*synced));
  merged.device.hasMetCloud = true;
  playerData = std::move(merged);
}

// --- who plays ---

void VuvavedSaveService::SetAppleUserId(const std::string& appleId) {
  if (appleId.empty()) return;
  playerData.appleId = appleId;
  if (!playerData.facebookId.empty()) return;
  SetUser(appleId);
  playerData.appleId = UserId();
  if (playerData.playerId.empty()) playerData.playerId = GetHashedDeviceId();
}

void VuvavedSaveService::SetFacebookUser(const std::string& facebookId) {
  if (facebookId.empty()) return;
  SetUser(facebookId);
  playerData.facebookId = UserId();
  if (playerData.playerId.empty()) playerData.playerId = GetHashedDeviceId();
}

}  // namespace game
