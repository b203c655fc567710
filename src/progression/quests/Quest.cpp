/*
 * Turns published player actions into bounded progress on a quest. Begin subscribes the quest to
 * its own type; OnPublished drops what Counts refuses and hands the new total to UpdateProgress,
 * which writes it to the record and raises ProgressChangeEvent. The quest keeps no progress of its
 * own: it looks up its QuestStatus by id through QuestManager at each use, so the status must be
 * in the record before Begin.
 */
#include "progression/quests/Quest.h"

#include <algorithm>

#include "content/records/QuestEventBus.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/quests/QuestManager.h"

namespace game {

ChestType QuestData::RewardType() const {
  if (questDifficulty == QuestDifficulty::hard) return ChestType::Gold;
  return questDifficulty == QuestDifficulty::medium ? ChestType::Silver : ChestType::Wood;
}

void QuestData::Fields(engine::Fields& f) {
  f("id", id);
  f("cohort", cohort);
  f("questType", questType);
  f("questGroup", questGroup);
  f("goalAmount", goalAmount);
  f("questDifficulty", questDifficulty);
  f("requiredLevel", requiredLevel);
  f("decorationId", decorationId);
  f("titleLocalizationId", titleLocalizationId);
  f("descriptionLocalizationId", descriptionLocalizationId);
}

// Bounded on reading too: a saved 12 under a goal of 10 reads as 10, and so counts as completed.
int Quest::Progress() const {
  const QuestStatus* status = GetQuestStatus();
  return status ? Bounded(status->progress) : 0;
}

QuestStatus* Quest::GetQuestStatus() const {
  return QuestManager::GetQuestStatus(questData.id);
}

void Quest::Begin() {
  QuestEventBus::Subscribe(questData.questType, this, &Quest::OnPublished);
}

void Quest::End() {
  QuestEventBus::Unsubscribe(questData.questType, this, &Quest::OnPublished);
}

void Quest::OnPublished(QuestType, int delta, const std::string& decorationId) {
  if (Counts(decorationId)) UpdateProgress(Progress() + delta);
}

int Quest::Bounded(int progress) const {
  return std::max(0, std::min(progress, questData.goalAmount));
}

// At 4 of 5, a delta of 3 asks for 7, is cut to 5, and raises the event with 4 and 5. The next
// delta again ends at 5, equals the old value and stays silent. Without a status nothing is
// written or told.
void Quest::UpdateProgress(int newValue) {
  const int before = Progress();
  newValue = Bounded(newValue);
  QuestStatus* status = GetQuestStatus();
  if (!status || newValue == before) return;
  status->progress = newValue;
  ProgressChangeEvent(*this, before, newValue);
}

// Counts the copies standing in the record instead of trusting the saved number, which this may
// also lower. Later changes then arrive as deltas on top of that count.
void PlaceDecorationQuest::Begin() {
  int placed = 0;
  for (const NpcPlacematData& placement : VuvavedSaveService::Record()->placematPositions.All())
    placed += placement.npcId == questData.decorationId && placement.location != kInventoryLocation;
  UpdateProgress(placed);
  Quest::Begin();
}

std::unique_ptr<Quest> QuestFactory::GetQuest(const QuestData& questData) {
  if (questData.questType == QuestType::placeDecoration)
    return std::make_unique<PlaceDecorationQuest>(questData);
  return std::make_unique<GenericQuest>(questData);
}

}  // namespace game
