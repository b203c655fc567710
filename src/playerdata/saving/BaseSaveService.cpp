#include "playerdata/saving/BaseSaveService.h"

#include "engine/files/Preferences.h"
#include "playerdata/record/Books.h"
#include "playerdata/saving/InBackground.h"
#include "playerdata/saving/LocalSaver.h"
#include "playerdata/saving/SaveSeal.h"
#include "playerdata/saving/SavingStop.h"
#include "playerdata/saving/Topics.h"

namespace game {

std::unique_ptr<ILocalSaver<VuvavedPlayerData>> BaseSaveService::GetLocalSaver() const {
  return std::make_unique<LocalSaver>();
}

void BaseSaveService::Init() {
  localSaver_ = GetLocalSaver();
  userId_ = engine::Preferences::GetText(currentUserIdKey, anonymousUserId);
  LoadRecord();
}

void BaseSaveService::SetUser(const std::string& newUserId) {
  if (newUserId == userId_) return;
  const bool hasOwnRecord = localSaver_->HasSaveData(newUserId);
  // The record in play gives way, and what was saved in the background may not be on the disk yet.
  if (hasOwnRecord) Save(false);
  userId_ = newUserId;
  if (hasOwnRecord) LoadRecord();
}

void BaseSaveService::SaveAs(const std::string& newUserId) {
  userId_ = newUserId;
  Save(false);
}

void BaseSaveService::MoveTo(const std::string& newUserId) {
  if (newUserId == userId_) return;
  localSaver_->Delete(userId_);
  SaveAs(newUserId);
}

void BaseSaveService::Save(bool) {
  if (*isSavingStopped) return;
  localSaver_->Save(userId_, PackRecord()());
}

engine::Routine BaseSaveService::SaveInBackground() {
  if (*isSavingStopped) co_return;
  const std::string user = userId_;
  LocalRecordSaver::Packing packing = PackRecord();
  const int save = saves_;
  const std::optional<std::string> packed = co_await InBackground(std::move(packing));
  if (*isSavingStopped || saves_ != save) co_return;
  localSaver_->Save(user, packed);
}

BaseSaveService::LocalRecordSaver::Packing BaseSaveService::PackRecord() {
  ++saves_;
  engine::Preferences::SetText(currentUserIdKey, userId_);
  WriteBook(playerData);
  if (!Writing.HasHandlers()) return localSaver_->Pack(playerData);
  VuvavedPlayerData copy = playerData;
  Writing(copy);
  return localSaver_->Pack(copy);
}

void BaseSaveService::LoadRecord() {
  std::optional<VuvavedPlayerData> stored = localSaver_->Load(userId_);
  playerData = stored ? std::move(*stored) : GetNewSave();
  DeviceNotes& device = playerData.device;
  if (SaveSeal::Fits(device.id, device.seal)) return;
  // An older save has come back. What it has of things that don't add up is older than the cloud's.
  device.TakeNewName();
  if (!device.topics.empty()) device.topics = Topics::FingerprintsOf(playerData);
}

}  // namespace game
