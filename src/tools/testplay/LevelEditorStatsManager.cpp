#include "tools/testplay/LevelEditorStatsManager.h"

#include "engine/machine/DateTime.h"
#include "engine/machine/Format.h"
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

std::string LevelEditorStatsManager::ExportStats() {
  statsToExport.clear();
  const std::string now = engine::DateTime::Now().Format("MM/dd/yyyy HH:mm:ss");
  int test = 0;
  for (const auto& game : stats_.games)
    statsToExport.push_back({now, stats_.levelIndex, ++test, game.initialMoves, game.remainingMoves,
                             game.objectivesLeft, game.state});

  std::string table = "Date,Level,Test,Initial moves,Moves left,Objectives left,Result\n";
  for (const ExportableStats& row : statsToExport)
    table += engine::Format("{0},{1},{2},{3},{4},{5},{6}\n", row.dateTime, row.levelId, row.test,
                            row.initialMoves, row.restMoves, row.objectivesLeft, row.state);
  return table;
}

}  // namespace game
