/*
 * Times a village frame in which a quest is due although no row of the quest table can be offered.
 * The session first empties the active quests and raises every row's level; the benchmark then
 * alternates frames with and without a quest due. Only the due frame is the measured time, and the
 * other becomes a counter to compare it with.
 */
#include <benchmark/benchmark.h>

#include "../GameSession.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/quests/QuestDatabase.h"
#include "progression/quests/QuestManager.h"

namespace game {
namespace {

// In the village, with room for a quest, and a table of which every row asks for a later level.
class Session : public GameSession {
 public:
  Session() {
    VuvavedPlayerData& record = *VuvavedSaveService::Record();
    record.highestLevelCompletedIndex = record.levelIndexOfLastCollectedMissionReward = 25;
    SetQuestDue(false);
    shooter::LoadingScreen::LoadLevel("Collection");
    driver_->WaitUntil("the village is open", [] { return !shooter::LoadingScreen::IsLoading(); }, kPatience);
    driver_->Wait(5);
    QuestDatabase::Rows rows = *QuestManager::Database().AllRows();
    for (QuestData& row : rows) row.requiredLevel = 9999;
    QuestManager::Database().UpdateData(std::move(rows));
    // The front quest is looked up anew each round, because every removal changes the list.
    while (!QuestManager::GetActiveQuests().empty())
      QuestManager::RemoveQuest(*QuestManager::GetActiveQuests()[0]);
  }

  static void SetQuestDue(bool isDue) {
    VuvavedSaveService::Record()->lastQuestRefreshTime =
        isDue ? engine::DateTime() : engine::DateTime::UtcNow();
  }
};

void AVillageFrameWithAQuestDueAndNoneToOffer(benchmark::State& state) {
  Session session;
  double without = 0;
  for (auto _ : state) {
    // Both states are set right before their frame, so neither depends on what the previous frame
    // did to the refresh time.
    Session::SetQuestDue(false);
    without += session.SecondsOfAFrame();
    Session::SetQuestDue(true);
    state.SetIterationTime(session.SecondsOfAFrame());
  }
  // Summed seconds become a mean in milliseconds: 0.04 s over 20 iterations gives 2.
  state.counters["ms_without"] = 1000 * without / state.iterations();
  if (!QuestManager::GetActiveQuests().empty()) state.SkipWithError("a quest was offered");
}
BENCHMARK(AVillageFrameWithAQuestDueAndNoneToOffer)
    ->UseManualTime()
    ->Iterations(20)
    ->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace game
