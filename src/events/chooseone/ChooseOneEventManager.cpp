/*
 * Loads the event of the box game, answers whether it is on, and pays out what runs have won. The
 * table reports each event it has read to OnEventRead, which passes it to the controller on the
 * same object; when the download has settled, the built-in copy steps in if there is nothing else
 * to play. Questions about a run go to the controller, while GetCurrentEvent looks at the table,
 * so the two can differ while a run keeps its older event. Both ways of paying end in Grant, which
 * also empties the kept prizes.
 */
#include "events/chooseone/ChooseOneEventManager.h"

#include "BubbleShooterFramework/loading/LoadingScreenLoader.h"
#include "content/constants/GameConstants.h"
#include "content/pictures/DownloadedAtlas.h"
#include "content/placeables/WumpleDatabase.h"
#include "content/tables/ContentTable.h"
#include "engine/resources/Asset.h"
#include "events/chooseone/ChooseOneEventController.h"
#include "events/chooseone/RunPrizes.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "progression/rewards/RewardSystemService.h"

namespace game {

ENGINE_COMPONENT(ChooseOneEventManager);

namespace {

constexpr const char* kJsonFileName = "ChooseOneEvent.json";
constexpr const char* kDefaultEventJson = "ChooseOneEvents/ChooseOneEvent.json";

void Grant(const RewardData& reward) {
  // The record must be loaded by now, as it is used without a check.
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  RewardSystemService::Instance()->UpdateRewardDataInInventory(reward, RewardSequenceType::CHOOSEONEEVENT);
  // Characters are put into the inventory here one at a time, by their id.
  for (const BoosterTouple& entry : reward.boosters)
    if (entry.booster == BoosterType::NPCUnlock)
      record.AddNpcToInventory(entry.NPCID, *WumpleDatabase::Instance(), false, kInventoryLocation, {0, 0});
  // Comes after the granting. With nothing kept any longer, PayBrokenOffRun can't pay the same
  // prizes again.
  RunPrizes::Keep({});
}

// Takes the reward by value: the routine outlives the call that starts it, and the lambda refers
// to the routine's own copy, which lasts until the popup is done.
engine::Routine Pay(RewardData reward) {
  co_await RewardSequencePopup::Give({RewardSequenceType::CHOOSEONEEVENT, ChestType::Jeweled, reward},
                                     [&] { Grant(reward); });
}

}  // namespace

// --- loading ---

void ChooseOneEventManager::CreateInstance(DownloadManager* downloadManager) {
  auto& manager = engine::NewObject<ChooseOneEventManager>("ChooseOneEventManager");
  if (!manager.BecomeInstance()) return;
  // Has to be there before Init, since OnEventRead hands the event to this controller without
  // asking whether it exists.
  manager.Object().Add<ChooseOneEventController>();
  manager.Init(downloadManager);
  shooter::LoadingScreenLoader::AddPreparation(DownloadEventAtlasCoroutine);
}

// Unlike other tables, this one reads its built-in copy only when the server has let it down.
void ChooseOneEventManager::Init(DownloadManager* downloadManager) {
  downloads_ = downloadManager;
  table_ = std::make_shared<ContentTable<ChooseOneEventData>>(
      ContentSource{.fileName = kJsonFileName, .builtIn = kDefaultEventJson});
  // Both listeners are added before the loading starts, so that an early answer isn't missed.
  table_->LoadedEvent.Add(this, &ChooseOneEventManager::OnEventRead);
  table_->CheckedEvent.Add(this, &ChooseOneEventManager::OnDownloadSettled);
  table_->LoadDownloaded(downloadManager);
  table_->KeepFresh(downloadManager);
}

void ChooseOneEventManager::OnEventRead() {
  const std::shared_ptr<const ChooseOneEventData>& event = table_->Get();
  // An event without stages is no error and goes unreported. The controller gets a faulty event as
  // well; IsPlayable keeps it from being offered.
  if (!event->stages.empty() && !event->IsPlayable())
    LogIt::Error(this,
                 "The event is off: a stage, reward table or price list is empty, or weights are missing.");
  EventController()->Init(event);
}

void ChooseOneEventManager::OnDownloadSettled(bool isSuccessful) {
  // A copy that came but is damaged leaves the one before it in force.
  const bool keepsEarlierCopy = *table_ && downloads_->IsDownloadedAndUpToDate(kJsonFileName);
  // The built-in copy is read only when the download failed and no earlier copy can stand in. The
  // flag below is set in all cases, as GetCurrentEvent would otherwise stay null after a failure.
  if (!isSuccessful && !keepsEarlierCopy) LoadLocalJsonFile();
  eventDownloaded_ = true;
}

void ChooseOneEventManager::LoadLocalJsonFile() {
  std::string text;
  // The text itself isn't used further. Reading it first tells a missing or empty resource from
  // one that is there but can't be parsed.
  if (!engine::ReadResource(kDefaultEventJson, text) || text.empty())
    return LogIt::Error(this, "No default json found.");
  if (!table_->LoadBuiltIn()) LogIt::Error(this, "Fail to read default event json");
}

engine::Routine ChooseOneEventManager::DownloadEventAtlasCoroutine(std::string /*sceneName*/) {
  if (!Instance() || !Instance()->isInitialized()) co_return;
  // Holding the shared pointer keeps the list of names alive during the loop, even if the table
  // takes in a newer event.
  const std::shared_ptr<const ChooseOneEventData> event = Instance()->table_->Get();
  // A name such as "boxes" asks for boxes.png and boxes.txt.
  for (const std::string& name : event->downloadAtlas)
    LoadDownloadedAtlas(name + ".png", name + ".txt", "ChooseOneEventManager");
}

// --- questions ---

bool ChooseOneEventManager::isInitialized() const {
  return *table_ && ServerTime::isServerTimeFetched() && GameConstants::ConstantsLoaded();
}

ChooseOneEventController* ChooseOneEventManager::EventController() {
  return Instance() ? Instance()->Object().Get<ChooseOneEventController>() : nullptr;
}

bool ChooseOneEventManager::IsEnable() {
  // Compared letter by letter, so "true" or an empty value means off.
  return GameConstants::GetString(GameConstantsKeys::ChooseOneEventEnable) == "True";
}

bool ChooseOneEventManager::IsEventActiveAndEnable() {
  const ChooseOneEventData* event = Instance() ? EventController()->GetCurrentEvent() : nullptr;
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  // With a minLevel of 20, a highestLevelCompletedIndex of 18 gives 20 and is not enough, while 19
  // gives 21 and opens the event.
  return event && record && event->IsPlayable() && IsEnable() &&
         event->minLevel < record->highestLevelCompletedIndex + 2;
}

bool ChooseOneEventManager::IsRunActive() {
  return Instance() && EventController()->state == ChooseOneEventState::Active;
}

const ChooseOneEventData* ChooseOneEventManager::GetCurrentEvent() {
  if (!Instance() || !Instance()->eventDownloaded_) return nullptr;
  // The table still owns the event, so callers should ask again rather than store the pointer.
  const ChooseOneEventData* event = Instance()->table_->Get().get();
  return event && event->IsPlayable() ? event : nullptr;
}

// --- paying ---

void ChooseOneEventManager::StartRewardCollection(const RewardData& rewardData) {
  engine::StartRoutine(Pay(rewardData));
}

engine::Routine ChooseOneEventManager::PayBrokenOffRun() {
  // A copy, because Grant empties the kept prizes while Pay is still under way. During a run they
  // are left alone, since nothing has been broken off.
  const RewardData kept = RunPrizes::Kept();
  if (!kept.boosters.empty() && !IsRunActive()) co_await Pay(kept);
}

}  // namespace game
