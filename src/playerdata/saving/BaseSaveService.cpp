#include "playerdata/saving/BaseSaveService.h"

#include "engine/machine/Preferences.h"
#include "playerdata/record/OneGrant.h"
#include "playerdata/saving/AfterUpdate.h"
#include "playerdata/saving/CopySync.h"
#include "playerdata/saving/InBackground.h"
#include "playerdata/saving/LocalSaver.h"
#include "playerdata/saving/NewestSave.h"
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
  if (*isSavingStopped || OneGrant::PutsOffSave()) return;
  localSaver_->Save(userId_, PackRecord()());
}

engine::Routine BaseSaveService::SaveInBackground() {
  // One that was put off is not to wait again.
  if (OneGrant::HasPutOffSave()) co_return Save(false);
  if (*isSavingStopped || OneGrant::PutsOffSave()) co_return;
  const std::string user = userId_;
  LocalRecordSaver::Packing packing = PackRecord();
  const int save = saves_;
  const std::optional<std::string> packed = co_await InBackground(std::move(packing));
  if (*isSavingStopped || saves_ != save) co_return;
  // What was granted meanwhile may have left a note beside the record, which must not get there without it.
  if (OneGrant::HasPutOffSave()) co_return Save(false);
  localSaver_->Save(user, packed);
}

BaseSaveService::LocalRecordSaver::Packing BaseSaveService::PackRecord() {
  ++saves_;
  engine::Preferences::SetText(currentUserIdKey, userId_);
  CopySync::BookChanges(playerData);
  if (!Writing.HasHandlers()) return localSaver_->Pack(playerData);
  VuvavedPlayerData copy = playerData;
  Writing(copy);
  return localSaver_->Pack(copy);
}

void BaseSaveService::LoadRecord() {
  std::optional<VuvavedPlayerData> stored = localSaver_->Load(userId_);
  playerData = stored ? std::move(*stored) : GetNewSave();
  AfterUpdate::Note(playerData);
  DeviceCopy& copy = playerData.copy;
  copy.run = DeviceCopy::NewId();
  if (NewestSave::Is(copy)) return;
  // What it held is booked under the names that it has had.
  CopySync::BookChanges(playerData);
  if (stored) copy.BeginBranch();
  const NewestSave note(copy);
}

}  // namespace game
