#include "tools/testplay/LevelEditorStatsManager.h"

#include "engine/machine/DateTime.h"
#include "engine/objects/GameObject.h"

namespace game {

ENGINE_COMPONENT(LevelEditorStatsManager);

LevelEditorStatsManager& LevelEditorStatsManager::CreateInstance() {
  if (Instance()) engine::DestroyNow(&Instance()->Object());
  auto& manager = engine::NewObject<LevelEditorStatsManager>("LevelEditorStatsManager");
  manager.BecomeInstance();
  return manager;
}

void LevelEditorStatsManager::ResetStats() {
  std::string levelId = std::move(stats_.levelIndex);
  Init();
  SetLevelId(std::move(levelId));
}

void LevelEditorStatsManager::ExportStats() {
  if (stats_.games.empty()) return;
  statsToExport.clear();
  const std::string now = engine::DateTime::Now().Format("MM/dd/yyyy HH:mm:ss");
  int test = 0;
  for (const auto& game : stats_.games)
    statsToExport.push_back({now, stats_.levelIndex, ++test, game.initialMoves, game.remainingMoves,
                             game.objectivesLeft, game.state});
}

}  // namespace game
