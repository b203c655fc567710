#include "playerdata/saving/BaseSaveService.h"

#include "engine/files/Preferences.h"
#include "playerdata/record/Books.h"
#include "playerdata/saving/LocalSaver.h"
#include "playerdata/saving/SaveSeal.h"
#include "playerdata/saving/Topics.h"

namespace game {

using engine::Preferences;

void BaseSaveService::Init() {
  userId_ = Preferences::GetText(currentUserIdKey, anonymousUserId);
  LoadRecord();
}

void BaseSaveService::SetUser(const std::string& newUserId) {
  if (newUserId == userId_) return;
  const bool hasOwnRecord = LocalSaver::HasSaveData(newUserId);
  // The record in play gives way.
  if (hasOwnRecord) SaveOnDevice();
  userId_ = newUserId;
  if (hasOwnRecord) LoadRecord();
}

void BaseSaveService::MoveTo(const std::string& newUserId) {
  if (newUserId == userId_) return;
  Preferences::Delete(userId_);
  userId_ = newUserId;
  SaveOnDevice();
}

void BaseSaveService::SaveOnDevice() {
  if (*isStopped) return;
  Preferences::SetText(currentUserIdKey, userId_);
  WriteBook(playerData);
  VuvavedPlayerData copy = playerData;
  Writing(copy);
  LocalSaver::Save(userId_, copy);
}

void BaseSaveService::LoadRecord() {
  std::optional<VuvavedPlayerData> stored = LocalSaver::Load(userId_);
  playerData = stored ? std::move(*stored) : GetNewSave();
  DeviceNotes& device = playerData.device;
  if (SaveSeal::Fits(device.id, device.seal)) return;
  // An older save has come back. With the new name it gets a new seal.
  device.TakeNewName();
  // It passes for unchanged since its last sync, if it had any, so that the next merge takes the cloud's
  // topics.
  if (!device.topics.empty()) device.topics = Topics::FingerprintsOf(playerData);
}

}  // namespace game
