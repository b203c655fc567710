#include "events/hearts/UnlimitedHeartsEventManager.h"

#include "foundation/constants/GameConstants.h"
#include "foundation/constants/GameConstantsKeys.h"

namespace game {

void UnlimitedHeartsEventManager::CreateInstance(DownloadManager* downloadManager) {
  engine::NewObject<UnlimitedHeartsEventManager>("UnlimitedHeartsEventManager")
      .database.Load(downloadManager);
}

std::optional<UnlimitedHeartsEventData> UnlimitedHeartsEventManager::GetCurrentEvent() {
  if (!Instance()) return std::nullopt;
  return Instance()->database.GetEventByDate(
      engine::DateTime::UtcNow(), GameConstants::GetString(GameConstantsKeys::UnlimitedHeartsEventGroup));
}

}  // namespace game
