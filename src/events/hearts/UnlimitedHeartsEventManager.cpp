#include "events/hearts/UnlimitedHeartsEventManager.h"

#include "foundation/constants/GameConstants.h"
#include "foundation/constants/GameConstantsKeys.h"
#include "foundation/services/ServerTime.h"

namespace game {

void UnlimitedHeartsEventManager::CreateInstance(DownloadManager* downloadManager) {
  engine::NewObject<UnlimitedHeartsEventManager>("UnlimitedHeartsEventManager")
      .database.Load(downloadManager);
}

std::optional<UnlimitedHeartsEventData> UnlimitedHeartsEventManager::GetCurrentEvent() {
  if (!Instance()) return std::nullopt;
  return Instance()->database.GetEventByDate(
      ServerTime::BestGuess(), GameConstants::GetString(GameConstantsKeys::UnlimitedHeartsEventGroup));
}

}  // namespace game
