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
  return table.GetEventByDate(now, record->highestLevelCompletedIndex + 2, Cohort());
}

bool StreakEventsManager::Join() {
  const std::optional<StreakEventData> event = GetActiveEvent();
  if (!event || event->m_id == VuvavedSaveService::Record()->currentStreakEventId) return false;
  CompleteCurrentEvent();
  VuvavedSaveService::Record()->currentStreakEventId = event->m_id;
  VuvavedSaveService::Instance()->Save(false);
  return true;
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

StreakEventData StreakEventsManager::GetComingStreakEventsData(int days) {
  return Instance() ? Instance()->database.GetNextEventInDays(days, ServerTime::BestGuess())
                    : StreakEventData();
}

}  // namespace game
