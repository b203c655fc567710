/*
 * Sets up the service that holds the record in play, and decides when it is written. Changes go to
 * the device first and to the cloud just where the caller asks for it; pausing, quitting and
 * corrected dates write to the device alone. New records start from a fixed village, and a sign-in
 * ties the record to a user.
 */
#include "playerdata/saving/VuvavedSaveService.h"

#include "engine/data/Crypto.h"
#include "engine/device/Device.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/places/CollectionLocationDatabase.h"
#include "playerdata/repair/RecordClock.h"

namespace game {
ENGINE_COMPONENT(VuvavedSaveService);

void VuvavedSaveService::CreateInstance() {
  auto made = engine::Load<engine::Template>("VuvavedSaveService");
  // Without the template no instance is set here, and Record() can go on answering null.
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
  // Adds a thing at the default location, which the record has to list as unlocked, as it does
  // above.
  auto place = [&](const std::string& id, const std::string& uniqueId, int2 tile) {
    record.placematPositions.Edit().emplace_back(uniqueId, id, kDefaultLocation, tile, false);
  };
  place("TuvoWumple", "TuvoWumple", {30, 5});
  place("WumpleHouse", NpcPlacematData::FirstUniqueId("WumpleHouse"), {33, 23});
  place("Zinnet", "Zinnet", {28, 5});
  return record;
}

VuvavedPlayerData VuvavedSaveService::GetNewSave() const {
  VuvavedPlayerData record = NewSave();
  // NewSave is static and the same for all; the device's own name is added here, so that each new
  // record gets a fresh one.
  record.device.TakeNewName();
  return record;
}

const std::string& VuvavedSaveService::GetHashedDeviceId() {
  // The id is hashed once per run, on first use.
  static engine::PerRun<std::string> hashed(
      [] { return engine::ToHex(engine::Sha256(engine::Device::Instance().id())); });
  return *hashed;
}

void VuvavedSaveService::Init() {
  BaseSaveService::Init();
  playerData.ConvertCoinsToWumpleberries();
  playerData.CorrectUnlockedLocations(CollectionLocationDatabase::Instance());
}

void VuvavedSaveService::Save(bool shouldSync) {
  SaveOnDevice();
  if (shouldSync) SyncPlayerData();
}

void VuvavedSaveService::OnUpdate() {
  // Runs each frame, but writes just when a date was really changed, and without a sync.
  if (PutDatesRight(playerData)) Save(false);
}

void VuvavedSaveService::OnPause(bool isPaused) {
  // Coming back from a pause writes nothing.
  if (isPaused) Save(false);
}

void VuvavedSaveService::SetAppleUserId(const std::string& appleId) {
  if (appleId.empty()) return;
  // A Facebook id goes first: if the record has one, the Apple id is noted without changing the
  // user. The player id is filled in last, and only if it is still empty.
  if (playerData.facebookId.empty()) SetUser(appleId);
  playerData.appleId = appleId;
  if (playerData.playerId.empty()) playerData.playerId = GetHashedDeviceId();
}

void VuvavedSaveService::SetFacebookUser(const std::string& facebookId) {
  if (facebookId.empty()) return;
  // Unlike the Apple sign-in, this sets the user even if the record has an Apple id already.
  SetUser(facebookId);
  playerData.facebookId = facebookId;
  if (playerData.playerId.empty()) playerData.playerId = GetHashedDeviceId();
}

}  // namespace game
