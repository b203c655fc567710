/*
 * Locks or frees a button by comparing the player's progress with a remotely configured level. The
 * check runs only on enabling, so progress made meanwhile shows the next time.
 */
#include "village/hud/UnlockByPlayerLevel.h"

#include "account/backend/RemoteConfigController.h"
#include "engine/canvas/Selectable.h"
#include "engine/objects/GameObject.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {

ENGINE_COMPONENT(UnlockByPlayerLevel);

void UnlockByPlayerLevel::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("lockObject", lockObject);
  f("button", button);
  f("remoteConfigKey", remoteConfigKey);
}

// Values below 1 count as not configured and give 40.
int UnlockByPlayerLevel::RemoteLevel(const std::string& remoteConfigKey) {
  constexpr int kUsualLevel = 40;
  const int level = RemoteConfigController::GetConfigDataFromInt(remoteConfigKey);
  return level < 1 ? kUsualLevel : level;
}

// With a required level of 40, an index of 38 is enough. Without a record it stays locked.
bool UnlockByPlayerLevel::IsUnlocked() const {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  return record && record->highestLevelCompletedIndex + 2 >= RemoteLevel(remoteConfigKey);
}

void UnlockByPlayerLevel::OnEnable() {
  const bool isUnlocked = IsUnlocked();
  if (button) button->SetInteractable(isUnlocked);
  if (lockObject) lockObject->SetActive(!isUnlocked);
}

}  // namespace game
