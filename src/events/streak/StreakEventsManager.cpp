#include "events/streak/StreakEventsManager.h"

#include "foundation/constants/GameConstants.h"
#include "foundation/constants/GameConstantsKeys.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

std::string Cohort() {
  const std::string cohort = GameConstants::GetString(GameConstantsKeys::StreakEventsGroup);
  return cohort.empty() ? "A" : cohort;
}

}  // namespace

void StreakEventsManager::CreateInstance(DownloadManager* downloadManager) {
  engine::NewObject<StreakEventsManager>("StreakEventsManager").database.Load(downloadManager);
}

std::optional<StreakEventData> StreakEventsManager::GetActiveEvent() {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!Instance() || !record || !ServerTime::isServerTimeFetched()) return std::nullopt;
  const StreakEventsDatabase& table = Instance()->database;
  const engine::DateTime now = ServerTime::GetCurrentServerDateTime();

  if (!record->currentStreakEventId.empty()) {
    auto joined = table.GetEventDataById(record->currentStreakEventId);
    if (joined && joined->IsRunningAt(now)) return joined;
    if (joined) CompleteCurrentEvent();
  }
  if (engine::World::Instance().ActiveSceneName() != "Collection") return std::nullopt;

  auto offered = table.GetEventByDate(now, record->highestLevelCompletedIndex + 2, Cohort());
  // An event that the table lacks may come back with the next download, but hands its streak to no other.
  // Nor does one that ended during a pause, after which the level gives the counter back.
  if (offered && (!record->currentStreakEventId.empty() || record->currentStreakProgress > 0))
    CompleteCurrentEvent();
  return offered;
}

void StreakEventsManager::CompleteCurrentEvent() {
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  record.currentStreakEventId.clear();
  record.currentStreakProgress = record.userViewedStreakProgress = 0;
  VuvavedSaveService::Instance()->Save(false);
}

StreakEventData StreakEventsManager::GetNextStreakEventsData(int days) {
  return Instance() ? Instance()->database.GetNextEventInDays(days) : StreakEventData();
}

}  // namespace game
