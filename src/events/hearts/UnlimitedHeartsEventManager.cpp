/*
 * Brings the running unlimited-lives event to the player. Join() starts it in the heart service
 * and notes its id in the record, and a preference holds the news until TakeNews() collects it.
 * CreateInstance() has to come first, as no event is found without an instance.
 */
#include "events/hearts/UnlimitedHeartsEventManager.h"

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "engine/files/Preferences.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"

namespace game {
namespace {

constexpr const char* kNewsKey = "UnlimitedHeartsEventIsNews";

}  // namespace

void UnlimitedHeartsEventManager::CreateInstance(DownloadManager* downloadManager) {
  engine::NewObject<UnlimitedHeartsEventManager>("UnlimitedHeartsEventManager")
      .database.Load(downloadManager);
}

// More than a query: the database may hand out its one-off hour here, and the next call then finds
// nothing.
std::optional<UnlimitedHeartsEventData> UnlimitedHeartsEventManager::GetCurrentEvent() {
  if (!Instance()) return std::nullopt;
  return Instance()->database.GetEventByDate(
      ServerTime::Now(), GameConstants::GetString(GameConstantsKeys::UnlimitedHeartsEventGroup));
}

void UnlimitedHeartsEventManager::Join() {
  const std::optional<UnlimitedHeartsEventData> event = GetCurrentEvent();
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  // Only the latest id is remembered, so an event needs another id than the one joined before it.
  if (!event || event->m_id == record.currentUnlimitedHeartsEvent) return;
  const engine::DateTime now = ServerTime::Now(), start = *event->startDate();
  const engine::TimeSpan duration = engine::TimeSpan::FromHours(event->m_hourDuration);
  HeartService::Any().SetUnlimitedHeartsEvent(start, duration);
  record.currentUnlimitedHeartsEvent = event->m_id;
  record.unlimitedHeartsEventTimeStamp = now;
  engine::Preferences::SetInt(kNewsKey, 1);
  VuvavedSaveService::Instance()->Save(false);
  // Counts what is left, not the full length: two hours from 10:00, joined at 10:30, are reported
  // as 90 minutes.
  Analytics::Lives_Event(LifeEffector::START_UNLIMITED_EVENT,
                         static_cast<int>((start + duration - now).TotalMinutes()));
}

bool UnlimitedHeartsEventManager::TakeNews() {
  const bool isNews = engine::Preferences::GetInt(kNewsKey) != 0;
  engine::Preferences::SetInt(kNewsKey, 0);
  return isNews;
}

}  // namespace game
