/*
 * Keeps the minimap event's state in the player's record and moves the player between the map and
 * its levels. The accessors of player data go through Record(), which gives a pointer into the
 * save service's data, or null without a service. Setters change the record in memory only; Save()
 * hands it to the service, so a caller that sets several values saves once afterwards.
 * RecordEventIdAsComplete() and a successful PlayLevel() save on their own.
 */
#include "events/minimap/VuvavedMinimapModel.h"

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/data/LevelLoader.h"
#include "BubbleShooterFramework/data/SuperType.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/loading/LevelStart.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "content/constants/GameConstants.h"
#include "events/minimap/MinimapEventManager.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"

namespace game {
namespace {

using engine::DateTimeOffset;
using Model = VuvavedMinimapModel;

// Empty for a character without a super of its own: the level's is used then.
std::string SuperTypeOf(const std::string& wumpleId) {
  // The first type whose wumple id matches wins, in the order listed here.
  for (std::string_view type : {SuperType::north, SuperType::bomb, SuperType::bounce, SuperType::vSplit})
    if (FlatLevelData::GetSuperWumpleIdBySuperType(type) == wumpleId) return std::string(type);
  return {};
}

}  // namespace

// A null service is logged here and the object stays usable: later calls find no record and fall
// back.
Model::VuvavedMinimapModel(VuvavedSaveService* saveService) : _mSaveService(saveService) {
  if (!saveService) LogIt::Error(this, "null saveService!");
}

// The pointer leads into the service's own data, so a write through it changes the live record
// although the method is const. Callers fetch it anew for each use and don't store it.
VuvavedPlayerData* Model::Record(const char* complaint) const {
  if (_mSaveService) return &_mSaveService->playerData;
  if (complaint) LogIt::Error(this, complaint);
  return nullptr;
}

int Model::HeartsRemaining() const {
  return Record() ? Record()->hearts : 0;
}

int Model::LevelNumberCompleted() const {
  return Record() ? Record()->activeMinimapEventProgress : 0;
}

void Model::SetLevelNumberCompleted(int levelNumber) {
  if (auto* record = Record("Cannot set LevelNumberCompleted on a null PlayerData."))
    record->activeMinimapEventProgress = levelNumber;
}

std::string Model::LastLevelOutcome() const {
  return Record() ? Record()->activeMinimapEventLastLevelOutcome : "";
}

void Model::SetLastLevelOutcome(const std::string& outcome) {
  if (auto* record = Record("Cannot set LastLevelOutcome on a null PlayerData"))
    record->activeMinimapEventLastLevelOutcome = outcome;
}

DateTimeOffset Model::LastLevelOutcomeTime() const {
  // A missing record is logged even for this read, and the answer is then a default-constructed
  // time.
  return Record("null PlayerData.") ? Record()->activeMinimapLastLevelOutcomeDate : DateTimeOffset();
}

void Model::SetLastLevelOutcomeTime(DateTimeOffset time) {
  if (auto* record = Record("null PlayerData so cannot set LastLevelOutcomeTime."))
    record->activeMinimapLastLevelOutcomeDate = time;
}

bool Model::RewardsGivenForActiveEvent() const {
  return Record() && Record()->activeMinimapEventRewardsGiven;
}

void Model::SetRewardsGivenForActiveEvent(bool areGiven) {
  if (auto* record = Record("Cannot set RewardsGivenForActiveEvent with a null PlayerData."))
    record->activeMinimapEventRewardsGiven = areGiven;
}

std::string Model::ActiveEventId() const {
  return Record() ? Record()->activeMinimapEventId : "";
}

void Model::SetActiveEventId(const std::string& id) {
  if (auto* record = Record("Unable to set ActiveEventId with a null PlayerData."))
    record->activeMinimapEventId = id;
}

bool Model::FtuePopupShown() const {
  return Record() && Record()->activeMinimapEventFTUEPopupShown;
}

void Model::SetFtuePopupShown(bool isShown) {
  if (auto* record = Record("Null PlayerData. Cannot set FtuePopupShown."))
    record->activeMinimapEventFTUEPopupShown = isShown;
}

bool Model::RanOutOfTimePopupShown() const {
  return Record() && Record()->activeMinimapEventTimeOutPopupShown;
}

void Model::SetRanOutOfTimePopupShown(bool isShown) {
  if (auto* record = Record("null PlayerData. Cannot set RanOutOfTimePopupShown."))
    record->activeMinimapEventTimeOutPopupShown = isShown;
}

bool Model::HasVisitedMinimapScene() const {
  return Record() && Record()->activeMinimapEventIntroAnimShown;
}

void Model::SetHasVisitedMinimapScene(bool hasVisited) {
  if (auto* record = Record("Cannot set HasVisitedMinimapScene on a null PlayerData"))
    record->activeMinimapEventIntroAnimShown = hasVisited;
}

DateTimeOffset Model::TimePlayerStartedEvent() const {
  // Without a record the start is taken as now, so a time counted from it begins near zero.
  return Record() ? Record()->activeMinimapEventStartTime : engine::DateTime::Now();
}

void Model::SetTimePlayerStartedEvent(DateTimeOffset time) {
  if (auto* record = Record("Cannot set TimePlayerStartedEvent on a null PlayerData."))
    record->activeMinimapEventStartTime = time;
}

std::vector<std::string> Model::CompletedEventIds() const {
  return Record() ? Record()->minimapEventsPlayed : std::vector<std::string>();
}

int Model::HighestMainGameLevelNumberCompleted() const {
  const auto* record = Record("null PlayerData. HighestMainGameLevelNumberCompleted is returning -1.");
  // The stored index counts from 0 and the answer from 1: index 41 gives level 42. -1 stands for a
  // missing record.
  return record ? record->highestLevelCompletedIndex + 1 : -1;
}

std::string Model::Cohort() const {
  std::string cohort;
  // The constants are asked only once they are loaded. Constants not loaded, a missing key and an
  // empty value all leave the text empty, which becomes "CONTROL" at the end.
  if (GameConstants::ConstantsLoaded())
    cohort = GameConstants::TryGetString(GameConstants::Keys::MinimapEventGroup).value_or("");
  else
    LogIt::Log(this, "Game constants are not loaded. So do not start any mini map events");
  return cohort.empty() ? "CONTROL" : cohort;
}

void Model::RecordEventIdAsComplete(const std::string& currentEventId) {
  auto* record = Record("Cannot RecordEventIdAsComplete on a null PlayerData");
  // Without a record there is nothing to add to, and nothing is saved either.
  if (!record) return;
  AddOnce(record->minimapEventsPlayed, currentEventId);
  Save(true);
}

void Model::Save(bool shouldSync) {
  // The record is null exactly when the service is, so this check also guards the call through
  // _mSaveService.
  if (Record("Cannot save. null _mSaveService.")) _mSaveService->Save(shouldSync);
}

void Model::PlayLevel(const std::string& levelFilename, int levelNumber, const std::string& wumpleId) {
  const LevelLoader& levels = LevelLoader::Instance();
  // The downloaded file is tried first and the packaged one only if that fails, so a download
  // takes precedence.
  if (!levels.TryLoadFromDownloadManager(levelFilename) && !levels.TryLoadFromResources(levelFilename)) {
    // It may not have come yet.
    if (auto* downloads = DownloadManager::Instance())
      downloads->Download(levelFilename, DownloadPriority::High);
    // No level starts on this path and the caller isn't told, so PlayLevel() has to be called
    // again later.
    return;
  }
  // Checked here so that play goes on without a service and without Save()'s complaint.
  if (_mSaveService) Save(false);
  // Level numbers count from 1 and the initializer's index from 0: level 7 starts as index 6.
  shooter::BaseGameInitializer::Start(
      {.levelIndex = levelNumber - 1, .isOnEventMap = true, .superType = SuperTypeOf(wumpleId)});
  // Reached only after a level was loaded, so a failed attempt begins no measurement.
  Analytics::BeginTrackLoadTime(LoadTimeTrackType::MINIMAP_GAME);
}

// Saves nothing itself; values set before leaving need their own Save().
void Model::LeaveMinimapScene() {
  shooter::LoadingScreen::LoadLevel("Collection");
  Analytics::BeginTrackLoadTime(LoadTimeTrackType::MINIMAP_COLLECTION);
}

}  // namespace game
