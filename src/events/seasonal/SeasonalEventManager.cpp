/*
 * Picks a seasonal event for the player, keeps its state in the player's record and ends it.
 * CreateInstance() loads the table; Init() then keeps the recorded event or starts the first open
 * one whose files are there. GetCurrentSeasonalEventState() joins the record with its table row
 * and publishes that row as ActiveSeasonalEvent's shared definition, which the other queries rely
 * on. Changes come back through SetNewSeasonalEventData(), and the event ends in GiveUp(),
 * CollectReward() or a reset.
 */
#include "events/seasonal/SeasonalEventManager.h"

#include <algorithm>

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "engine/data/Random.h"
#include "engine/files/Preferences.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/record/Books.h"
#include "playerdata/record/EventEnds.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSystemService.h"
#include "services/analytics/Analytics.h"

namespace game {
namespace {

using engine::DateTime;

constexpr const char* kTag = "SeasonalEventManager";

// Dereferences without a check, so it may be called only once Ready() or CanOffer() has answered
// yes.
VuvavedPlayerData& Record() {
  return *VuvavedSaveService::Record();
}

bool IsPlayed(const SeasonalEventData& event) {
  return Contains(Record().seasonalEventsPlayed, event.ID);
}

}  // namespace

ENGINE_COMPONENT(SeasonalEventManager);

void SeasonalEventManager::CreateInstance(DownloadManager* downloadManager) {
  auto& manager = engine::NewObject<SeasonalEventManager>("SeasonalEventManager");
  // When another manager is already the instance, this one must not subscribe or load a second
  // time.
  if (!manager.BecomeInstance()) return;
  manager.downloads_ = downloadManager;
  // Art that is asked for on the title is there when the village opens.
  manager.m_seasonalEventDatabase.CheckedEvent.Add(&manager,
                                                   [&manager](bool) { manager.RequestMissingFiles(); });
  // The cohort comes from the constants, and RequestMissingFiles() does nothing before they are
  // loaded. It is therefore tried again here, whichever of table and constants arrives last.
  GameConstants::ConstantsLoadedEvent.Add(&manager, &SeasonalEventManager::RequestMissingFiles);
  // Loading comes last, so that the handler above is in place for whatever the load reports.
  manager.m_seasonalEventDatabase.Load(downloadManager);
}

SeasonalEventManager* SeasonalEventManager::Ready() {
  SeasonalEventManager* manager = Instance();
  // The common precondition of this class: an instance, a loaded table and a player's record. Null
  // if one of them is missing.
  return manager && manager->m_seasonalEventDatabase && VuvavedSaveService::Record() ? manager : nullptr;
}

// Offering an event also needs the constants, as they name the player's cohort.
bool SeasonalEventManager::CanOffer() {
  return Ready() && GameConstants::ConstantsLoaded();
}

std::string SeasonalEventManager::currentCohort() {
  if (auto cohort = GameConstants::TryGetString(GameConstantsKeys::SeasonalDataGroup)) return *cohort;
  LogIt::Error(kTag, "Unable to find cohort from GameConstants. Using CONTROL");
  return SeasonalEventCohort::kControl;
}

// --- the table ---

std::shared_ptr<const SeasonalEventData> SeasonalEventManager::Hold(const SeasonalEventData* row) const {
  // A null row has to stay a null pointer, because callers test the result to see whether
  // something was found.
  if (!row) return nullptr;
  // The pointer shares ownership of the whole table but points to the one row. The row therefore
  // stays valid for its holder even when a newer table takes the old one's place.
  return {m_seasonalEventDatabase.Get(), row};
}

std::shared_ptr<const SeasonalEventData> SeasonalEventManager::GetSeasonalEventData(
    const std::string& seasonalId, const std::string& cohort) const {
  if (m_seasonalEventDatabase) return Hold(m_seasonalEventDatabase->GetSeasonalEventInfo(seasonalId, cohort));
  LogIt::Warn(kTag, "Seasonal Event database is not found.");
  return nullptr;
}

std::shared_ptr<const SeasonalEventData> SeasonalEventManager::FindInAnyCohort(
    const std::string& seasonalId) const {
  // Logged as an error even if a match turns up, since the usual lookup has already failed. The
  // table is used unchecked below, so the caller must have passed Ready().
  LogIt::Error(kTag, "Seasonal Event " + seasonalId + " not found in cohort " + currentCohort() + ".");
  const SeasonalEventData* chosen = nullptr;
  std::string names;
  const auto matches = m_seasonalEventDatabase->GetSeasonalEventsFromAnyCohort(seasonalId);
  for (const auto& [cohort, event] : matches) {
    names += "\n" + cohort;
    // The first match is taken and then replaced by the control cohort's if there is one, whatever
    // the order of the map.
    if (!chosen || cohort == SeasonalEventCohort::kControl) chosen = event;
  }
  if (matches.size() > 1)
    LogIt::Error(
        kTag, "Fallback found " + std::to_string(matches.size()) + " eventsMatchingId. cohortKeys: " + names);
  return Hold(chosen);
}

SeasonalEventData SeasonalEventManager::GetNextSeasonalEventInDays(int days) {
  // The answer here is an event with an empty id, the same as when the table has no fitting row.
  if (!CanOffer()) return {};
  return Instance()->m_seasonalEventDatabase->GetNextSeasonalEventDataForDays(days);
}

SeasonalEventData SeasonalEventManager::GetComingSeasonalEventInDays(int days) {
  if (!CanOffer()) return {};
  // Passing the present time leaves out events that have already begun.
  return Instance()->m_seasonalEventDatabase->GetNextSeasonalEventDataForDays(days, ServerTime::Now());
}

bool SeasonalEventManager::IsSeasonalEventInProgress(const SeasonalEventData* data) {
  // Null asks about the last published event, which may be none at all.
  if (!data) data = ActiveSeasonalEvent::Definition();
  // The index counts from 0, and the player may already stand at the level after the last
  // completed one. With index 8, level 9 is done and level 10 is next, so a requiredLevel of 10 is
  // met: 8 + 2 = 10.
  return data && Ready() && Record().highestLevelCompletedIndex + 2 >= data->requiredLevel &&
         ServerTime::isServerTimeFetched() && data->RunsAt(ServerTime::GetCurrentServerDateTime());
}

// --- starting an event ---

void SeasonalEventManager::Init() {
  SeasonalEventManager* manager = Ready();
  if (!CanOffer() || manager->m_seasonalEventDatabase->cohorts.empty()) return;
  // A recorded event is kept as long as its row can be found, even if its time is over. Only when
  // an up-to-date table lacks it is it dropped, and the search for a new one goes on below.
  if (!Record().activeSeasonalEventId.empty()) {
    // An older table may lack an event that the server's has.
    if (GetCurrentSeasonalEventState() || !manager->m_seasonalEventDatabase.IsUpToDate()) return;
    ResetSeasonalEventData();
  }
  LogIt::Log(kTag, "No current seasonal event found. Need to find if there is one.");
  // Asked for before the choice, because an event whose files are missing is passed over and can
  // start only at a later Init().
  manager->RequestMissingFiles();
  manager->StartFirstOpenEvent();
}

// Takes the first row that passes all tests, in the cohort's order, and starts at most one event.
void SeasonalEventManager::StartFirstOpenEvent() {
  for (const SeasonalEventData& event :
       m_seasonalEventDatabase->GetSeasonalEventsForCohort(currentCohort())) {
    // An empty id in the record means that no event is active, so a row without an id can't be
    // started.
    if (event.ID.empty() || !IsSeasonalEventInProgress(&event)) continue;
    if (IsPlayed(event)) {
      LogIt::Warn(kTag, "Seasonal event: " + event.ID + " has already been played by the user");
      continue;
    }
    if (!HasFiles(event)) {
      LogIt::Log(kTag, "Seasonal event files are not downloaded yet for seasonal event id:" + event.ID);
      // Goes on to the next row, so a later event that is ready may start in place of this one.
      continue;
    }
    return StartEvent(event);
  }
}

void SeasonalEventManager::StartEvent(const SeasonalEventData& event) {
  *ActiveSeasonalEvent::seasonalEventData = Hold(&event);
  LogIt::Log(kTag, "ActiveSeasonalEvent.seasonalEventData is " + event.ToString());
  // A fresh mark of ten characters for each start, kept on the device and not in the player's
  // record.
  engine::Preferences::SetText("SeasonalEventGUID", engine::NewGuid().substr(0, 10));
  Analytics::LevelsChallenge_Event(QuestEffector::STARTED, event.ID);
  // Another device may have begun it.
  const int progress = SumOf(Record().book, ProgressIn(event.ID));
  // The cohort is stored with the event, so later lookups use the one it was started from even if
  // the constants change. Both flags are left at false.
  SetNewSeasonalEventData(
      {.seasonalEventId = event.ID, .seasonCohort = currentCohort(), .progress = progress}, true);
}

bool SeasonalEventManager::HasFiles(const SeasonalEventData& event) const {
  // An event that lists no files is always ready; one that lists some can't start without a
  // download manager.
  for (const std::string& file : event.filesToDownload)
    if (!downloads_ || !downloads_->IsDownloaded(file)) return false;
  return true;
}

void SeasonalEventManager::RequestMissingFiles() {
  if (!CanOffer() || !downloads_ || !downloads_->isInitialized()) return;
  const DateTime now = ServerTime::Now();
  // Collected first, so that a file shared by several events is requested once.
  std::vector<std::string> missing;
  // The start time isn't tested: files of coming events are fetched ahead, while those of ended or
  // played events are left out.
  for (const SeasonalEventData& event : m_seasonalEventDatabase->GetSeasonalEventsForCohort(currentCohort()))
    for (const std::string& file : event.filesToDownload)
      if (now < event.parsedEndTime && !IsPlayed(event) && !downloads_->IsDownloaded(file))
        AddOnce(missing, file);
  for (const std::string& file : missing) downloads_->Download(file, DownloadPriority::Normal);
}

// --- the player's event ---

std::optional<ActiveSeasonalEvent> SeasonalEventManager::GetCurrentSeasonalEventState() {
  // Besides returning a copy of the recorded state, this publishes the event's row. After an
  // answer that isn't empty, Definition() is not null, and several methods below depend on that.
  const SeasonalEventManager* manager = Ready();
  if (!manager) {
    LogIt::Warn(kTag, "Save service or playerData or m_seasonalEventDatabase not found");
    return std::nullopt;
  }
  const VuvavedPlayerData& record = Record();
  const std::string& id = record.activeSeasonalEventId;
  if (id.empty()) {
    LogIt::Warn(kTag, "No active season id not found");
    return std::nullopt;
  }
  // The stored cohort is searched first, then the control cohort inside the table's lookup, and
  // FindInAnyCohort() is the last resort.
  auto event = manager->GetSeasonalEventData(id, record.activeSeasonalEventCohortName);
  if (!event) event = manager->FindInAnyCohort(id);
  if (!event) {
    LogIt::Error(kTag, "Seasonal Event playerActiveEventId " + id + " not found in cohort " +
                           record.activeSeasonalEventCohortName + ".");
    // Leaves early, so the definition published before stays in place; an empty answer doesn't
    // mean that Definition() is null.
    return std::nullopt;
  }

  *ActiveSeasonalEvent::seasonalEventData = std::move(event);
  return ActiveSeasonalEvent{id, record.activeSeasonalEventCohortName, record.activeSeasonalEventProgress,
                             record.activeSeasonalEventPlayerHasSeen, record.activeSeasonalEventPaidToWin};
}

bool SeasonalEventManager::seasonalEventInProgress() {
  // Definition() is dereferenced below only after HasCurrentEvent() has agreed.
  if (!ServerTime::isServerTimeFetched() || !HasCurrentEvent()) return false;
  const SeasonalEventData& event = *ActiveSeasonalEvent::Definition();
  const bool isRunning = event.RunsAt(ServerTime::GetCurrentServerDateTime());
  LogIt::Log(kTag, "Is Seasonal Event " + event.ID + "in progress :" + (isRunning ? "True" : "False"));
  return isRunning;
}

bool SeasonalEventManager::HasCompletedSeasonalEvent() {
  const auto state = GetCurrentSeasonalEventState();
  // Reaching the amount exactly is enough, and progress beyond it counts as well.
  return state && state->progress >= ActiveSeasonalEvent::Definition()->amount;
}

bool SeasonalEventManager::HasMissedGoal() {
  // The state comes first because it publishes the row whose end IsTimeOver() reads. While the
  // server's time is unknown IsTimeOver() is false, so no goal counts as missed.
  return GetCurrentSeasonalEventState() && ActiveSeasonalEvent::IsTimeOver() && !HasCompletedSeasonalEvent();
}

void SeasonalEventManager::GiveUp() {
  if (!HasMissedGoal()) return;
  // The id is read for the report before the reset ends the event.
  Analytics::LevelsChallenge_Event(QuestEffector::FAIL, Record().activeSeasonalEventId);
  ResetSeasonalEventData();
}

std::optional<ActiveSeasonalEvent> SeasonalEventManager::GoalInTime() {
  // Empty once the goal is missed. A completed goal is still returned after the end, so its reward
  // can be collected.
  return HasMissedGoal() ? std::nullopt : GetCurrentSeasonalEventState();
}

bool SeasonalEventManager::HasUpdates() {
  const auto state = GetCurrentSeasonalEventState();
  if (!state) LogIt::Log(kTag, "Seasonal event currently not set");
  // There is news when the player hasn't seen the event, when it isn't running, or when the goal
  // is reached.
  return state && (!state->playerHasSeen || !seasonalEventInProgress() || HasCompletedSeasonalEvent());
}

void SeasonalEventManager::SetNewSeasonalEventData(const ActiveSeasonalEvent& active, bool shouldSync) {
  if (!Ready()) return;
  VuvavedPlayerData& record = Record();
  // An event counts as played from its start on, not from its end. StartFirstOpenEvent() thus
  // passes over it later, even if the player gave up.
  AddOnce(record.seasonalEventsPlayed, active.seasonalEventId);
  // The start time is set only when the id changes. Storing new progress for the same event must
  // not restart it, or TimeSpent() would begin again from zero.
  if (std::exchange(record.activeSeasonalEventId, active.seasonalEventId) != active.seasonalEventId)
    record.activeSeasonalEventPlayerStartTime = ServerTime::Now();
  record.activeSeasonalEventCohortName = active.seasonCohort;
  record.activeSeasonalEventProgress = active.progress;
  // The two flags can be raised here but not lowered, so a copy that still holds false doesn't
  // undo what the record already knows.
  record.activeSeasonalEventPlayerHasSeen |= active.playerHasSeen;
  record.activeSeasonalEventPaidToWin |= active.paidToWin;
  VuvavedSaveService::Instance()->Save(shouldSync);
}

void SeasonalEventManager::ResetSeasonalEventData() {
  // Without a record there is nothing to end, and the call does nothing.
  if (!Ready()) return;
  EndSeasonalEvent(Record());
  VuvavedSaveService::Instance()->Save(false);
}

float SeasonalEventManager::GetUserViewedProgress() {
  if (!GetCurrentSeasonalEventState()) {
    VuvavedSaveService::Record() ? LogIt::Log(kTag, "null season") : LogIt::Error(kTag, "missing playerData");
    return 0;
  }
  // Not null, because the state fetched above has just published it.
  const SeasonalEventData& event = *ActiveSeasonalEvent::Definition();
  if (event.amount == 0) LogIt::Log(kTag, "divide by zero attempt");
  // Measures the progress the player was last shown, not the current one. ShareOfGoal() copes with
  // an amount of 0.
  return event.ShareOfGoal(Record().activeSeasonalEventSeenProgress);
}

void SeasonalEventManager::UpdateUserViewedProgress() {
  // Equal values return early, which spares a save when nothing new was shown.
  if (!Ready() || Record().activeSeasonalEventSeenProgress == Record().activeSeasonalEventProgress) return;
  Record().activeSeasonalEventSeenProgress = Record().activeSeasonalEventProgress;
  VuvavedSaveService::Instance()->Save(false);
}

RewardData SeasonalEventManager::GetReward() {
  if (!Ready()) return {};
  // Only looks the reward up by the player's highest level; granting it is CollectReward()'s part.
  return RewardSystemService::Instance()->GetRewardForChestType(Record().highestLevelCompletedIndex,
                                                                ChestType::Jeweled);
}

void SeasonalEventManager::CollectReward(const RewardData& reward) {
  // Completion is judged from the active event, so this has to come before that event is ended
  // below. A call without a completed event grants nothing.
  if (!HasCompletedSeasonalEvent()) return;
  RewardSystemService::Instance()->UpdateRewardDataInInventory(reward, RewardSequenceType::SEASONAL);
  EndSeasonalEvent(Record());
}

}  // namespace game
