/*
 * Gives out, follows and ends the player's quests. The helper calls AttemptRefresh in each frame;
 * it first lets FollowRecord bring the active quests in line with the saved statuses, then adds
 * quests when there is room and the cooldown is over. The active quests and the record's
 * currentQuestStatusList must hold the same ids in the same order, so adding and removing change
 * both. Progress itself lives only in the record.
 */
#include "progression/quests/QuestManager.h"

#include <algorithm>

#include "content/constants/GameConstants.h"
#include "engine/base/Log.h"
#include "engine/base/PerRun.h"
#include "foundation/collections/ListExtensions.h"
#include "foundation/downloads/DownloadManager.h"
#include "foundation/services/ServerTime.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/quests/QuestDatabase.h"
#include "services/analytics/Analytics.h"

namespace game {
namespace {

using engine::DateTime;
using engine::DateTimeOffset;
using engine::TimeSpan;

// The quests are held by pointer, so a Quest& stays valid while others are added or removed. It
// dies when its own quest is removed or FollowRecord rebuilds the list.
struct State {
  bool isInitialized = false;
  QuestDatabase database;
  std::vector<std::unique_ptr<Quest>> activeQuests;
  TimeSpan refreshCooldown;
  int requiredLevelToUnlock = 0;
  bool isOn = true;
};

engine::PerRun<State> state;

// Asks for new quests in every frame of the run.
class QuestManagerHelper : public engine::Component {
 protected:
  void OnUpdate() override { QuestManager::AttemptRefresh(); }
};

VuvavedPlayerData& Record() {
  return *VuvavedSaveService::Record();
}

// The saved index counts from zero: index 4 means level number 5, the form in which the required
// levels are compared.
int CompletedLevelNumber() {
  return Record().highestLevelCompletedIndex + 1;
}

void ReadConstants() {
  state->refreshCooldown = TimeSpan::FromHours(GameConstants::GetInt(GameConstantsKeys::TuvosQuestCooldown));
  state->requiredLevelToUnlock = GameConstants::GetInt(GameConstantsKeys::TuvosQuestRequiredLevel);
  state->isOn = GameConstants::GetInt(GameConstantsKeys::TuvosQuestIsOn) != 0;
}

// The status must already be in the record, since Begin may write progress to it. The handler is
// added only after Begin, so the recount of a PlaceDecorationQuest sends no analytics and no
// event.
Quest& Activate(const QuestData& row) {
  Quest& quest = *state->activeQuests.emplace_back(QuestFactory::GetQuest(row));
  quest.Begin();
  quest.ProgressChangeEvent.Add([](const Quest& changed, int oldProgress, int newProgress) {
    Analytics::TuvosQuest_Event(
        changed.IsCompleted() ? TuvosQuestEffector::COMPLETED : TuvosQuestEffector::PROGRESS,
        changed.questData.id);
    QuestManager::QuestProgressChangeEvent(changed, oldProgress, newProgress);
  });
  return quest;
}

// Strikes statuses without a row in the player's cohort from the record itself, then cuts the rest
// to the limit. The order matters: of five saved with the first unknown, the second to fourth
// stay; cutting first would leave only two.
void ActivateSavedQuests() {
  const std::string cohort = QuestManager::GetQuestCohort();
  const auto rowOf = [&](const QuestStatus& status) {
    return state->database.GetQuestData(status.id, cohort);
  };
  std::vector<QuestStatus>& statuses = Record().currentQuestStatusList;
  std::erase_if(statuses, [&](const QuestStatus& status) { return !rowOf(status); });
  statuses.resize(std::min(statuses.size(), QuestManager::kMaxQuests));
  for (const QuestStatus& status : statuses) Activate(*rowOf(status));
}

// A sync or another account may have brought others. Not before the player's group is known: in another, the
// quests would count as gone and be struck off.
bool FollowRecord() {
  if (!state->isInitialized || !state->isOn || !GameConstants::ConstantsLoaded()) return false;
  const auto isSame = [](const auto& active, const QuestStatus& saved) {
    return active->questData.id == saved.id;
  };
  // Compares ids by position and length only. Progress that a sync has changed needs no rebuild,
  // because the quests read it from the record.
  if (std::ranges::equal(state->activeQuests, Record().currentQuestStatusList, isSame)) return true;
  // They must stop listening before they are destroyed. Any Quest& or pointer that a caller still
  // holds is dead after this.
  for (const auto& active : state->activeQuests) active->End();
  state->activeQuests.clear();
  ActivateSavedQuests();
  return true;
}

// A row is out while an active quest has its id or its type, so the quests offered side by side
// differ in kind. A decoration the player already owns isn't asked for either. The required level
// is inclusive: level number 5 admits a row that requires 5, not 6.
bool CanBeOffered(const QuestData& row) {
  if (CompletedLevelNumber() < row.requiredLevel) return false;
  for (const auto& active : state->activeQuests)
    if (active->questData.id == row.id || active->questData.questType == row.questType) return false;
  return row.questType != QuestType::placeDecoration || !Contains(Record().GetOwnedNpcs(), row.decorationId);
}

bool HasRoom() {
  return state->activeQuests.size() < QuestManager::kMaxQuests;
}

}  // namespace

void QuestManager::Initialize() {
  if (std::exchange(state->isInitialized, true)) return;
  engine::KeepAcrossScenes(engine::NewObject<QuestManagerHelper>("QuestManagerHelper").Object());
  state->database.Load(DownloadManager::Instance());
  // Read now for whatever values are at hand, and again whenever constants are loaded, which may
  // switch quests on or off during the run.
  ReadConstants();
  GameConstants::ConstantsLoadedEvent.Add(&ReadConstants);
}

// --- questions ---

QuestDatabase& QuestManager::Database() {
  return state->database;
}

std::string QuestManager::GetQuestCohort() {
  return GameConstants::GetString(GameConstantsKeys::TuvosQuestSheetGroup);
}

// May rebuild the list first, so quests taken from an earlier call may be gone. If FollowRecord
// declines, the list comes back as it stands.
const std::vector<std::unique_ptr<Quest>>& QuestManager::GetActiveQuests() {
  FollowRecord();
  return state->activeQuests;
}

bool QuestManager::IsOn() {
  return state->isOn;
}

bool QuestManager::IsUnlocked() {
  // The record is tested first because CompletedLevelNumber dereferences it.
  return VuvavedSaveService::Record() && CompletedLevelNumber() >= GetRequiredLevelToUnlock() && IsOn();
}

int QuestManager::GetRequiredLevelToUnlock() {
  return state->requiredLevelToUnlock;
}

TimeSpan QuestManager::GetRefreshCooldown() {
  return state->refreshCooldown;
}

DateTimeOffset QuestManager::GetLastRefreshTime() {
  return Record().lastQuestRefreshTime;
}

DateTimeOffset QuestManager::GetNextRefreshTime() {
  return GetLastRefreshTime() + GetRefreshCooldown();
}

DateTimeOffset QuestManager::GetLastQuestChangeTime() {
  return Record().lastQuestChangeTime;
}

bool QuestManager::IsFirstTime() {
  return Record().encounteredQuests.empty();
}

bool QuestManager::HasNextQuest() {
  return GetNextQuestData().has_value();
}

// Returns a copy, as the row's pointer holds only until the table changes.
std::optional<QuestData> QuestManager::GetNextQuestData() {
  if (!IsOn()) return std::nullopt;
  std::vector<const QuestData*> candidates = state->database.GetTable(GetQuestCohort());
  std::erase_if(candidates, [](const QuestData* row) { return !CanBeOffered(*row); });
  if (!candidates.empty()) return *RandomElement(candidates);
  engine::Log::Error("Unable to find remaining quests! This should not happen!");
  return std::nullopt;
}

// Compares local calendar days, not 24 hours: after a swap at 23:50 the next is possible at 00:10.
// A clock set back to an earlier day allows none. The draw comes last, so it is made only when the
// day permits.
bool QuestManager::CanChangeQuest() {
  const auto localDay = [](DateTime time) { return time.ToLocal().Ticks() / TimeSpan::kDay; };
  return localDay(ServerTime::Now()) > localDay(GetLastQuestChangeTime().ToUtc()) && HasNextQuest();
}

// --- the record ---

QuestStatus* QuestManager::GetQuestStatus(const std::string& questId) {
  // The pointer leads into the record's list, so adding or removing a status can make it invalid.
  if (VuvavedPlayerData* record = VuvavedSaveService::Record())
    for (QuestStatus& status : record->currentQuestStatusList)
      if (status.id == questId) return &status;
  return nullptr;
}

bool QuestManager::IsQuestSeen(const Quest& quest) {
  const QuestStatus* status = quest.GetQuestStatus();
  return status && status->seen;
}

void QuestManager::SetQuestAsSeen(const Quest& quest) {
  if (QuestStatus* status = quest.GetQuestStatus()) status->seen = true;
}

bool QuestManager::HasSeenFtue() {
  return Record().hasSeenQuestFtue;
}

void QuestManager::SetFtueAsSeen() {
  Record().hasSeenQuestFtue = true;
}

void QuestManager::ResetSeenFtue() {
  Record().hasSeenQuestFtue = false;
}

// Leaves the active quests alone and ignores an unknown id. If the quest is still active, the
// lists differ and the next FollowRecord rebuilds them.
void QuestManager::RemoveQuestFromPlayerData(const std::string& questId) {
  std::vector<QuestStatus>& statuses = Record().currentQuestStatusList;
  const auto status = std::ranges::find(statuses, questId, &QuestStatus::id);
  if (status != statuses.end()) statuses.erase(status);
}

// --- changes ---

Quest* QuestManager::AddNewQuest() {
  const std::optional<QuestData> row = GetNextQuestData();
  if (!row) return nullptr;
  // A status that was kept while quests were off would give the new one its progress.
  RemoveQuestFromPlayerData(row->id);
  // The status goes in before Activate, where Begin looks it up. Both lists grow at the end, which
  // keeps their order equal.
  Record().currentQuestStatusList.push_back({.id = row->id});
  Record().AddEncounteredQuest(row->id);
  Quest& quest = Activate(*row);
  Analytics::TuvosQuest_Event(TuvosQuestEffector::STARTED, row->id);
  return &quest;
}

void QuestManager::AttemptRefresh() {
  // FollowRecord has to come first, since HasRoom counts the active quests and IsUnlocked depends
  // on constants that may not be loaded. With a cooldown of 8 hours and a last refresh at 10:00,
  // nothing is added before 18:00.
  if (!FollowRecord() || !HasRoom() || !IsUnlocked() || ServerTime::Now() < GetNextRefreshTime().ToUtc())
    return;
  // Must be read before the first AddNewQuest, which enters an encountered quest and so ends the
  // first time. A new player gets up to three at once, later refreshes bring one.
  const bool fillsUp = IsFirstTime();
  if (!AddNewQuest()) return;
  while (fillsUp && HasRoom() && AddNewQuest()) {
  }
  // Set only when a quest was added; a refresh that finds none doesn't start a new cooldown.
  Record().lastQuestRefreshTime = ServerTime::Now();
  RefreshEvent();
}

// The erase comes last because it destroys the quest, whose id is still needed for the record. The
// reference is dead on return.
void QuestManager::RemoveQuest(Quest& quest) {
  quest.End();
  RemoveQuestFromPlayerData(quest.questData.id);
  std::erase_if(state->activeQuests, [gone = &quest](const auto& active) { return active.get() == gone; });
}

void QuestManager::CompleteQuest(Quest& quest) {
  RemoveQuest(quest);
  // The cooldown may have run out while all places were taken; then the freed place is filled at
  // once.
  AttemptRefresh();
}

Quest* QuestManager::ChangeQuest(Quest& quest) {
  // While the old one is active, the new one can't be of its kind.
  Quest* replacement = AddNewQuest();
  // Nothing has been removed yet, so the player keeps the old quest when there is no other.
  // Otherwise both stand side by side for a moment, even beyond kMaxQuests.
  if (!replacement) return nullptr;
  // Copied because RemoveQuest destroys the quest, and the analytics call still needs its id.
  const std::string oldId = quest.questData.id;
  RemoveQuest(quest);
  Analytics::TuvosQuest_Event(TuvosQuestEffector::SKIPPED, oldId, replacement->questData.id);
  Record().lastQuestChangeTime = ServerTime::Now();
  return replacement;
}

}  // namespace game
