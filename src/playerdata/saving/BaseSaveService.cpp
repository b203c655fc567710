#include "playerdata/saving/BaseSaveService.h"

#include "engine/files/Preferences.h"
#include "playerdata/record/Books.h"
#include "playerdata/saving/InBackground.h"
#include "playerdata/saving/LocalSaver.h"
#include "playerdata/saving/SaveSeal.h"
#include "playerdata/saving/SavingStop.h"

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
  if (hasOwnRecord) Save(false);  // What another save has put off.
  userId_ = newUserId;
  if (hasOwnRecord) LoadRecord();
}

void BaseSaveService::SaveAs(const std::string& newUserId) {
  userId_ = newUserId;
  Save(false);
}

std::optional<VuvavedPlayerData> BaseSaveService::MoveTo(const std::string& newUserId) {
  if (newUserId == userId_) return {};
  std::optional<VuvavedPlayerData> kept = localSaver_->Load(newUserId);
  localSaver_->Delete(userId_);
  SaveAs(newUserId);
  return kept;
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
  BookCounts(playerData);
  if (!Writing.HasHandlers()) return localSaver_->Pack(playerData);
  VuvavedPlayerData copy = playerData;
  Writing(copy);
  return localSaver_->Pack(copy);
}

void BaseSaveService::LoadRecord() {
  std::optional<VuvavedPlayerData> stored = localSaver_->Load(userId_);
  playerData = stored ? std::move(*stored) : GetNewSave();
  DeviceCopy& copy = playerData.copy;
  if (!SaveSeal::Fits(copy.id, copy.seal)) copy.Begin();
}

}  // namespace game
