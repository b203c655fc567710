#include "playerdata/saving/BaseSaveService.h"

#include "engine/machine/Preferences.h"
#include "playerdata/saving/LocalSaver.h"
#include "playerdata/saving/SavingStop.h"

namespace game {

void BaseSaveService::Init() {
  userId_ = engine::Preferences::GetText(currentUserIdKey, anonymousUserId);
  LoadRecord();
}

void BaseSaveService::SetUser(const std::string& newUserId) {
  if (newUserId == userId_) return;
  userId_ = newUserId;
  if (LocalSaver::HasSaveData(userId_)) LoadRecord();
}

void BaseSaveService::Save(bool) {
  if (*isSavingStopped) return;
  engine::Preferences::SetText(currentUserIdKey, userId_);
  LocalSaver::Save(userId_, playerData);
}

void BaseSaveService::LoadRecord() {
  std::optional<VuvavedPlayerData> stored = LocalSaver::Load(userId_);
  playerData = stored ? std::move(*stored) : GetNewSave();
}

}  // namespace game
