/*
 * Tracks the player's streak event by its id in the save record, and looks that id up in the
 * database whenever it is asked. Joined and OnOffer are the two sources from which the answers
 * about the current event are built. Both give nothing until the instance, the record and the
 * server's time are there, so an unknown time counts neither as running nor as ended.
 */
#include "events/streak/StreakEventsManager.h"

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "engine/objects/World.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"

namespace game {
namespace {

std::string Cohort() {
  const std::string cohort = GameConstants::GetString(GameConstantsKeys::StreakEventsGroup);
  return cohort.empty() ? "A" : cohort;
}

// After this check callers use Instance() and Record() without testing them again.
bool CanTell() {
  return StreakEventsManager::Instance() && VuvavedSaveService::Record() && ServerTime::isServerTimeFetched();
}

}  // namespace

void StreakEventsManager::CreateInstance(DownloadManager* downloadManager) {
  engine::NewObject<StreakEventsManager>("StreakEventsManager").database.Load(downloadManager);
}

std::optional<StreakEventData> StreakEventsManager::Joined() {
  if (!CanTell()) return std::nullopt;
  const std::string& id = VuvavedSaveService::Record()->currentStreakEventId;
  return id.empty() ? std::nullopt : Instance()->database.GetEventDataById(id);
}

std::optional<StreakEventData> StreakEventsManager::OnOffer() {
  if (!CanTell()) return std::nullopt;
  // Adding 2 turns the index of the last completed level into the number of the next one: index 8
  // is level 9, so 10 is compared with the required level.
  return Instance()->database.GetEventByDate(ServerTime::GetCurrentServerDateTime(),
                                             VuvavedSaveService::Record()->highestLevelCompletedIndex + 2,
                                             Cohort());
}

// A joined event that has ended doesn't hide the next one, since TakesPart is false for it and the
// offer is asked for.
std::optional<StreakEventData> StreakEventsManager::GetActiveEvent() {
  if (TakesPart()) return Joined();
  return engine::World::Instance().ActiveSceneName() == "Collection" ? OnOffer() : std::nullopt;
}

bool StreakEventsManager::TakesPart() {
  const auto joined = Joined();
  return joined && joined->TimeRemaining();
}

bool StreakEventsManager::HasEnded() {
  return Joined() && !TakesPart();
}

bool StreakEventsManager::Join() {
  const std::optional<StreakEventData> event = OnOffer();
  if (!event || TakesPart()) return false;
  // Must come before the new id is written, since it clears the id and both counters. It also
  // reports the end of an event that ran out earlier.
  CompleteCurrentEvent();
  VuvavedSaveService::Record()->currentStreakEventId = event->m_id;
  VuvavedSaveService::Instance()->Save(false);
  Analytics::Streak_Event(StreakEffector::STARTED, event->m_id, event->BoostersInOrder(), 0);
  return true;
}

void StreakEventsManager::CompleteCurrentEvent() {
  // Looked up before the id is cleared, or the ended event could no longer be named. Without one
  // nothing is reported, but the record is still reset.
  if (const auto ended = Joined())
    Analytics::Streak_Event(StreakEffector::ENDED, ended->m_id, ended->BoostersInOrder(), 0);
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  record.currentStreakEventId.clear();
  record.currentStreakProgress = record.userViewedStreakProgress = 0;
  VuvavedSaveService::Instance()->Save(false);
}

StreakEventData StreakEventsManager::GetNextStreakEventsData(int days) {
  return Instance() ? Instance()->database.GetNextEventInDays(days) : StreakEventData();
}

StreakEventData StreakEventsManager::GetComingStreakEventsData(int days) {
  return Instance() ? Instance()->database.GetNextEventInDays(days, ServerTime::Now()) : StreakEventData();
}

}  // namespace game
