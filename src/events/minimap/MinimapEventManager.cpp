/*
 * Puts the player into one timed map event at a time and keeps his way through it in the save
 * record. The table, the server's time and the game constants may arrive in any order; each
 * arrival asks for the events' files, and no event is found until all three are in. Joining writes
 * an event's id into the record, and later questions look that id up again in the table instead of
 * keeping a pointer. Completing lists the id as played, which bars it from being chosen or shown
 * again.
 */
#include "events/minimap/MinimapEventManager.h"

#include <algorithm>
#include <unordered_set>

#include "BubbleShooterFramework/data/LevelLoader.h"
#include "BubbleShooterFramework/loading/LoadingScreenLoader.h"
#include "content/constants/GameConstants.h"
#include "content/pictures/DownloadedAtlas.h"
#include "content/placeables/WumpleDatabase.h"
#include "engine/base/Log.h"
#include "engine/objects/World.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/record/Books.h"
#include "playerdata/record/CostumesManager.h"
#include "playerdata/record/EventEnds.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "ui/screen/QualitySettingsManager.h"

namespace game {
namespace {

using engine::DateTime;
using engine::Routine;
using EventPtr = MinimapEventManager::EventPtr;

DateTime Now() {
  return ServerTime::GetCurrentServerDateTime();
}

// With 24 hours and a start on the 10th at 12:00 this gives the 9th at 12:00. Zero hours gives the
// start itself, so such an event is never coming soon.
DateTime AnnouncedAt(const MinimapEventData& event, DateTime start) {
  return start - engine::TimeSpan::FromHours(event.hoursBeforeComingSoon);
}

// Its art first, then its levels.
template <class Visit>
void ForEachFile(const MinimapEventData& event, Visit visit) {
  // Empty names are passed over, so they are neither requested nor counted as missing. A file
  // named twice is visited twice; the visitor has to cope with that.
  for (const auto& [role, file] : event.filesToDownload)
    if (!file.empty()) visit(file);
  for (const std::string& file : event.levelsFileList)
    if (!file.empty()) visit(file);
}

// The name is taken by value, because a reference could dangle once the routine is suspended.
// Without the isActive test, each scene loaded outside an event would log the error in
// LoadAtlasesBeforeMinimapEvent.
Routine PrepareScene(std::string sceneName) {
  MinimapEventManager* events = MinimapEventManager::Instance();
  if (events && events->isActive()) co_await events->LoadAtlasesBeforeMinimapEvent(std::move(sceneName));
}

}  // namespace

MinimapEventManager::MinimapEventManager()
    : m_minimapEventDatabase({.fileName = MinimapEventDatabase::DEFAULT_JSON_FILENAME,
                              .builtIn = MinimapEventDatabase::DEFAULT_JSON_FILENAME},
                             MinimapEventDatabase::Parse) {}

void MinimapEventManager::CreateInstance(VuvavedSaveService* saveService, DownloadManager* downloadManager) {
  // Returning here also keeps PrepareScene from being registered a second time.
  if (Instance()) return;
  engine::NewObject<MinimapEventManager>("MinimapEventManager").Init(saveService, downloadManager);
  shooter::LoadingScreenLoader::AddPreparation(PrepareScene);
}

void MinimapEventManager::Init(VuvavedSaveService* saveService, DownloadManager* downloadManager) {
  m_saveService = saveService;
  m_downloadManager = downloadManager;
  // Constants that are already there are used at once; otherwise the listener waits for them.
  if (GameConstants::ConstantsLoaded())
    OnGameConstantsLoaded();
  else
    GameConstants::ConstantsLoadedEvent.Add(this, &MinimapEventManager::OnGameConstantsLoaded);
  ServerTime::ServerTimeFetchedEvent.Add(this, &MinimapEventManager::RequestDownloadOfRequiredFiles);
  // A transfer may have failed.
  engine::World::Instance().SceneLoaded.Add(this, [this](const std::string& scene) {
    if (scene == "Collection") RequestDownloadOfRequiredFiles();
  });
  // The prize was given but the event was never closed, as when the game stopped between the two
  // steps. Closing it now needs only the record, so it need not wait for the table.
  if (Record().activeMinimapEventRewardsGiven) CompleteCurrentEvent();
  // Added before Load, so that a load that finishes at once is heard too.
  m_minimapEventDatabase.LoadedEvent.Add(this, &MinimapEventManager::RequestDownloadOfRequiredFiles);
  m_minimapEventDatabase.Load(downloadManager);
}

// The cohort stays for the run, whatever later constants say.
void MinimapEventManager::OnGameConstantsLoaded() {
  GameConstants::ConstantsLoadedEvent.Remove(this, &MinimapEventManager::OnGameConstantsLoaded);
  // Must be set before the request below, which picks the events by cohort.
  cohort = GameConstants::GetString(GameConstants::Keys::MinimapEventGroup);
  RequestDownloadOfRequiredFiles();
}

void MinimapEventManager::OnPause(bool isPaused) {
  if (!isPaused) RequestDownloadOfRequiredFiles();
}

bool MinimapEventManager::isInitialized() const {
  // The table is needed to look events up, the server's time to place them in the schedule, and
  // the constants to know the cohort.
  return minimapDataLoaded() && ServerTime::isServerTimeFetched() && GameConstants::ConstantsLoaded();
}

VuvavedPlayerData& MinimapEventManager::Record() const {
  return m_saveService->playerData;
}

// --- which event ---

EventPtr MinimapEventManager::Shared(const MinimapEventData* event) const {
  // The pointer leads to one event but shares ownership of the whole table. A table that is
  // replaced therefore stays in memory until the last EventPtr into it is gone.
  return event ? EventPtr(m_minimapEventDatabase.Get(), event) : nullptr;
}

EventPtr MinimapEventManager::GetActiveOrUpcomingEvent() {
  if (!isInitialized()) return nullptr;
  if (QualitySettingsManager::IsLowEndDevice()) {
    LogIt::Warn(this, "No minimap because ramAmount is less than 512 MB");
    return nullptr;
  }
  // The dates are not tested here, since HasRunOutOfTime and ShouldRewardUserForTheCurrentEvent
  // need the event after its end as well. A null lookup counts as having no event.
  const auto* entered = m_minimapEventDatabase->GetMinimapEventData(Record().activeMinimapEventId, cohort);
  // The cloud copy may tell that it has been finished, and paid, on another device.
  const bool isOpen =
      entered && entered->numberOfLevels() > 0 && !Contains(Record().minimapEventsPlayed, entered->ID);
  return isOpen ? Shared(entered) : nullptr;
}

EventPtr MinimapEventManager::EventInTime() {
  // An event that is won still comes back after its end, because HasRunOutOfTime asks for levels
  // left to win.
  return HasRunOutOfTime() ? nullptr : ShownEvent();
}

void MinimapEventManager::Join() {
  MinimapEventManager* self = Instance();
  // The device is tested on its own because ShownEvent is null on a low-end one too. That null
  // would read as having no event, and the record would be cleared below.
  if (!self || QualitySettingsManager::IsLowEndDevice() || ShownEvent()) return;
  const EventPtr event = self->FindCurrentAndLevelRequirementMetEvents();
  // With files still missing nothing is written, so a later call can try again.
  if (!event || !self->DownloadRequirementMet(*event)) return;
  // The record may still hold the way through an event that has left the table.
  self->ClearActiveMinimapEvent();
  // The id is written only after the clearing, which would otherwise undo it.
  VuvavedPlayerData& record = self->Record();
  record.activeMinimapEventId = event->ID;
  // Another device may have begun it.
  record.activeMinimapEventProgress = SumOf(record.book, ProgressIn(event->ID));
  Analytics::Minimap_Event(MinimapEffector::STARTED);
}

std::vector<EventPtr> MinimapEventManager::GetAllMinimapEvents() const {
  std::vector<EventPtr> all;
  if (!isInitialized()) return all;
  for (const MinimapEventData* event : m_minimapEventDatabase->GetMinimapEventData(cohort))
    all.push_back(Shared(event));
  return all;
}

EventPtr MinimapEventManager::FindCurrentAndLevelRequirementMetEvents() const {
  return isInitialized() ? Shared(FindCurrentEvent(m_minimapEventDatabase->GetMinimapEventData(cohort)))
                         : nullptr;
}

// Gives the first match in the order of the list, or null. The result points into the table, so it
// is good only as long as the table is; the caller above wraps it with Shared at once.
const MinimapEventData* MinimapEventManager::FindCurrentEvent(
    const MinimapEventDatabase::Events& events) const {
  // Read once, so that all events are measured against the same moment.
  const DateTime now = Now();
  for (const MinimapEventData* event : events) {
    const auto start = event->parsedStartTime(), end = event->parsedEndTime();
    // One entry without readable dates is logged and skipped, and the search goes on.
    if (!start || !end) {
      engine::Log::Error("null parsedStartTime or null parsedEndTime for event " + event->ID);
      continue;
    }
    // One without levels would count as won, and one without an id could never be marked as played.
    if (event->numberOfLevels() == 0 || event->ID.empty()) continue;
    // The beginning counts and the end does not. Announced 24 hours ahead, an event from the 10th
    // to the 17th at 12:00 can be chosen from the 9th at 12:00 until just before 12:00 on the
    // 17th.
    if (AnnouncedAt(*event, *start) <= now && now < *end &&
        !Contains(Record().minimapEventsPlayed, event->ID) && LevelRequirementMet(*event))
      return event;
  }
  return nullptr;
}

bool MinimapEventManager::LevelRequirementMet(const MinimapEventData& event) const {
  // An index of 41 makes level 42. That passes a required level of 40 with a maximum of 50 and
  // fails a maximum of 41; a maximum of 0 sets no upper limit.
  const int level = Record().highestLevelCompletedIndex + 1;
  return level >= event.requiredLevel && (event.maxLevel == 0 || level <= event.maxLevel);
}

// --- its files ---

bool MinimapEventManager::IsDownloaded(const std::string& fileName) const {
  return m_downloadManager && m_downloadManager->IsDownloaded(fileName);
}

bool MinimapEventManager::DownloadRequirementMet(const MinimapEventData& event) const {
  // With nothing missing the answer is true. A missing level file is tolerated if the game's own
  // resources hold it, while any missing art file makes the answer false. Contains comes first, so
  // the level loader is never asked for art.
  return std::ranges::all_of(GetMissingFiles(event), [&](const std::string& file) {
    return Contains(event.levelsFileList, file) &&
           LevelLoader::Instance().TryLoadFromResources(file) != nullptr;
  });
}

std::vector<std::string> MinimapEventManager::GetMissingFiles(const MinimapEventData& event) const {
  std::vector<std::string> missing;
  ForEachFile(event, [&](const std::string& file) {
    if (!IsDownloaded(file)) missing.push_back(file);
  });
  return missing;
}

// May be called at any time and repeatedly: before everything is loaded the list of events is
// empty and nothing is requested. Files that are already here are passed to Download as well.
void MinimapEventManager::RequestDownloadOfRequiredFiles() {
  if (!m_downloadManager) return;
  // Hundreds of events share a few dozen files.
  std::unordered_set<std::string> asked;
  for (const EventPtr& event : GetAllMinimapEvents())
    ForEachFile(*event, [&](const std::string& file) {
      // insert reports true only for a new name, so a file shared by 30 events is requested once
      // per call.
      if (asked.insert(file).second) m_downloadManager->Download(file, DownloadPriority::Normal);
    });
}

Routine MinimapEventManager::LoadAtlasesBeforeMinimapEvent(std::string sceneName) {
  const EventPtr event = GetActiveOrUpcomingEvent();
  if (!event) co_return engine::Log::Error("Unexpected null currentEvent");
  // The local event keeps its table alive across the waits, so the list stays valid even if a
  // newer table arrives meanwhile. The atlases are loaded one after another.
  if (const auto* atlases = event->loadFilesBeforeSceneLoad.Find(sceneName))
    for (const std::string& atlas : *atlases) co_await DownloadAtlas(atlas);
}

Routine MinimapEventManager::DownloadAtlas(std::string atlasName) {
  // For "map" the files are map.png and map.txt. Nothing is awaited here; it is a routine so that
  // the loop above can wait for it.
  LoadDownloadedAtlas(atlasName + ".png", atlasName + ".txt", "MinimapEventManager");
  co_return;
}

// --- about the player's event ---

bool MinimapEventManager::isActive() {
  const EventPtr event = GetActiveOrUpcomingEvent();
  if (!event) return false;
  const auto start = event->parsedStartTime(), end = event->parsedEndTime();
  // Having an event is not enough, as the player may have joined one that is only announced, or
  // still hold one that has ended.
  return start && end && *start < Now() && Now() < *end;
}

bool MinimapEventManager::isComingSoon() {
  const EventPtr event = GetActiveOrUpcomingEvent();
  // A missing event and an unreadable start both become nullopt, so one test below covers them.
  const auto start = event ? event->parsedStartTime() : std::nullopt;
  return start && AnnouncedAt(*event, *start) < Now() && Now() < *start;
}

bool MinimapEventManager::IsActiveEventRoguelike() {
  const EventPtr event = GetActiveOrUpcomingEvent();
  return event && event->isRoguelike;
}

bool MinimapEventManager::MustShowReward() {
  const EventPtr event = GetActiveOrUpcomingEvent();
  return event && event->showReward;
}

bool MinimapEventManager::ShouldRewardUserForTheCurrentEvent() {
  const EventPtr event = GetActiveOrUpcomingEvent();
  // Of 10 levels, progress 10 is enough. The comparison also holds if a newer table has fewer
  // levels than the player has won, and the flag prevents a second prize.
  return event && GetCurrentEventProgress() >= event->numberOfLevels() &&
         !Record().activeMinimapEventRewardsGiven;
}

bool MinimapEventManager::HasRunOutOfTime() {
  const EventPtr event = ShownEvent();
  const auto end = event ? event->parsedEndTime() : std::nullopt;
  // An end exists only if ShownEvent found an event, and so a manager, which is why Instance is
  // not tested again. After the end, 9 of 10 levels won gives true and 10 of 10 gives false.
  return end && *end <= Now() && Instance()->GetCurrentEventProgress() < event->numberOfLevels();
}

void MinimapEventManager::GiveUp() {
  // Tested again here, so a call for an event that is won or still running changes nothing.
  if (!HasRunOutOfTime()) return;
  Analytics::Minimap_Event(MinimapEffector::FAILED);
  CompleteCurrentEvent();
}

// Returns a copy, which the caller may keep after the event's table is gone.
std::optional<MinimapRewardCheckpointData> MinimapEventManager::GetRewardCheckpointByLevelNumber(
    int levelNumber) {
  if (const EventPtr event = GetActiveOrUpcomingEvent())
    for (const MinimapRewardCheckpointData& checkpoint : event->rewardCheckpoints)
      if (checkpoint.levelIndex == levelNumber) return checkpoint;
  return std::nullopt;
}

std::string MinimapEventManager::GetMissingPrize(const MinimapEventData& event) const {
  const WumpleDatabase* npcs = WumpleDatabase::Instance();
  const std::vector<std::string> owned = GetOwnedNpcs();
  // The pool may mix costumes and characters, and its order is the order of preference. If A is an
  // owned costume and B a character not yet owned, the answer is B. An id known to neither source
  // is passed over.
  for (const std::string& id : event.rewardPool) {
    if (CostumesManager::GetCostumeData(id) && !CostumesManager::IsCostumeOwned(id)) return id;
    if (npcs && npcs->TryGetBasePlaceableData(id) && !Contains(owned, id)) return id;
  }
  return {};
}

// The result may be a costume's id, since GetMissingPrize looks at both kinds. The random choice
// comes only after the whole pool is owned; an empty pool gives nothing at all.
std::string MinimapEventManager::GetNpcReward(const MinimapEventData& event) const {
  const WumpleDatabase* npcs = WumpleDatabase::Instance();
  if (event.rewardPool.empty() || !npcs) return {};
  const std::string missing = GetMissingPrize(event);
  return missing.empty() ? npcs->GetRandomWumpleId(true, GetOwnedNpcs()) : missing;
}

std::vector<std::string> MinimapEventManager::GetOwnedNpcs() const {
  return Record().GetOwnedNpcs();
}

// --- the record ---

int MinimapEventManager::GetCurrentEventProgress() const {
  return Record().activeMinimapEventProgress;
}

// Outcome and date are written together. A reset renews the date too, so it tells when the outcome
// was last written, not when a level ended.
void MinimapEventManager::SetOutcome(const char* outcome) {
  Record().activeMinimapEventLastLevelOutcome = outcome;
  Record().activeMinimapLastLevelOutcomeDate = Now();
}

void MinimapEventManager::RecordLevelWin(int levelNumber) {
  // Stored as given, neither added nor compared: winning level 7 makes the progress 7 whatever it
  // was before. The caller must pass the level's number, not a count of wins.
  Record().activeMinimapEventProgress = levelNumber;
  SetOutcome(LEVEL_OUTCOME_WIN_KEY);
}

void MinimapEventManager::RecordLevelLoss() {
  SetOutcome(LEVEL_OUTCOME_LOSE_KEY);
}

void MinimapEventManager::TakeBackLevelLoss() {
  // Only a loss is taken back, so a recorded win survives this call.
  if (Record().activeMinimapEventLastLevelOutcome == LEVEL_OUTCOME_LOSE_KEY) ResetLevelWinStatus();
}

void MinimapEventManager::ResetLevelWinStatus() {
  SetOutcome("");
}

// Starts the levels over within the same event: its id and the popup flags stay as they are.
void MinimapEventManager::ResetMinimapLevelProgress() {
  Record().activeMinimapEventProgress = 0;
  ResetLevelWinStatus();
}

bool MinimapEventManager::IsFtuePopupShown() const {
  return Record().activeMinimapEventFTUEPopupShown;
}

void MinimapEventManager::SetFtuePopupShownToUserToTrue() {
  Record().activeMinimapEventFTUEPopupShown = true;
}

bool MinimapEventManager::IsTimeRunningOutPopupShown() const {
  return Record().activeMinimapEventTimeOutPopupShown;
}

void MinimapEventManager::SetTimeRunningOutPopupShownToTrue() {
  Record().activeMinimapEventTimeOutPopupShown = true;
}

engine::TimeSpan MinimapEventManager::GetTimeSpent() const {
  return ServerTime::Now() - Record().activeMinimapEventStartTime.ToUtc();
}

void MinimapEventManager::CompleteCurrentEvent() {
  const std::string id = Record().activeMinimapEventId;
  // This list is what FindCurrentEvent and GetActiveOrUpcomingEvent check, so without the entry
  // the event could be joined again. The id must be read before the record is cleared, and an
  // empty one is not listed.
  if (!id.empty()) AddOnce(Record().minimapEventsPlayed, id);
  ClearActiveMinimapEvent();
}

void MinimapEventManager::ClearActiveMinimapEvent() {
  EndEventMap(Record());
}

}  // namespace game
