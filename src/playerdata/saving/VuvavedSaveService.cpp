#include "playerdata/saving/VuvavedSaveService.h"

#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/loading/LoadingScreenLoader.h"
#include "content/placeables/CollectionLocationDatabase.h"
#include "engine/data/Crypto.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/resources/Template.h"
#include "foundation/constants/GameConstants.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/ServerTime.h"
#include "online/codec/PayloadCodec.h"
#include "playerdata/cloud/CloudSync.h"
#include "playerdata/saving/RecordClock.h"
#include "playerdata/saving/SavingStop.h"
#include "village/hud/OutdatedVillage.h"

namespace game {
namespace {

const engine::TimeSpan kLongAway = engine::TimeSpan::FromMinutes(5);
engine::PerRun<engine::DateTime> lastPause;  // Or its end.
engine::PerRun<bool> hasComeBack;

std::string CachePath(const std::string& fileName) {
  return engine::Files::PathOf(engine::Files::Folder::Cache, fileName);
}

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
  playerData.CorrectRewardedDecorationLocation();
  ServerTime::ServerTimeFetchedEvent.Add(this, [this] {
    PutDatesRight(playerData);
    Save(false);
  });
  shooter::LoadingScreenLoader::AddPreparation(
      [self = engine::Ref(this)](const std::string& sceneName) { return self->PrepareScene(sceneName); });
}

void VuvavedSaveService::Save(bool shouldSync) {
  BaseSaveService::Save(shouldSync);
  if (!shouldSync) return;
  isSyncDue = true;
  if (!isSyncingPlayerData) SyncPlayerData();
}

void VuvavedSaveService::Receive(std::shared_ptr<const VuvavedPlayerData> synced) {
  const bool isAnotherGame = synced->playerId != playerData.playerId;
  const int levels = playerData.highestLevelCompletedIndex;
  received_ = std::move(synced);
  receiver_ = playerData.device.id;
  if (isInPlay_ && !isAnotherGame) return;
  TakeUpReceived();
  if (playerData.highestLevelCompletedIndex != levels) StartRoutine(OpenVillageAnew());
}

// Not on the way into a level: whom another device's victory has freed is met in the village, and before the
// next one.
engine::Routine VuvavedSaveService::PrepareScene(std::string sceneName) {
  isInPlay_ = sceneName != "Title";
  if (sceneName != shooter::BaseGameInitializer::kGameplayScene) TakeUpReceived();
  co_return;
}

void VuvavedSaveService::TakeUpReceived() {
  const auto synced = std::exchange(received_, nullptr);
  if (!synced || playerData.device.id != receiver_) return;
  CloudSync::TakeUp(playerData, *synced);
  metPlayerId = playerData.playerId;
}

void VuvavedSaveService::OnUpdate() {
  if (PutDatesRight(playerData)) Save(false);
  // Not before the game's own clock knows how long that was.
  if (std::exchange(*hasComeBack, false)) SyncPlayerData();
}

// Another device may have been played meanwhile.
void VuvavedSaveService::OnPause(bool isPaused) {
  if (isPaused) Save(false);
  const engine::DateTime now = engine::DateTime::UtcNow(), before = std::exchange(*lastPause, now);
  *hasComeBack = !isPaused && now - before > kLongAway;
}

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

bool VuvavedSaveService::WriteCache(const std::string& fileName, const engine::Json& data, bool compress) {
  if (*isSavingStopped) return false;
  const std::string text = compress ? online::PlayFabDataModule::PrepareSaveData(data) : data.Write();
  return !text.empty() && engine::Files::Write(CachePath(fileName), text);
}

std::optional<engine::Json> VuvavedSaveService::ReadCache(const std::string& fileName) {
  const auto text = engine::Files::ReadText(CachePath(fileName));
  if (!text) return {};
  return online::PlayFabDataModule::LoadData<engine::Json>(*text);
}

}  // namespace game
