/*
 * Keeps one record of test plays and turns it into rows of a comma-separated table. ExportStats
 * rebuilds the rows from the finished plays, and SaveExport then appends those not yet written, so
 * the two are called in that order. saved_ links them: it counts the rows that are already in the
 * file.
 */
#include "tools/testplay/LevelEditorStatsManager.h"

#include <iomanip>
#include <sstream>

#include "engine/data/DateTime.h"
#include "engine/files/Files.h"
#include "engine/objects/GameObject.h"

namespace game {
namespace {

constexpr const char* kHeader = "Date,Level,Test,Initial moves,Moves left,Objectives left,Result\n";

std::string LineOf(const LevelEditorStatsManager::ExportableStats& row) {
  std::ostringstream line;
  // The level's name may hold commas. It is put in quotes, and a quote inside it is doubled.
  line << row.dateTime << ',' << std::quoted(row.levelId, '"', '"') << ',' << row.test << ','
       << row.initialMoves << ',' << row.restMoves << ',' << row.objectivesLeft << ',' << row.state << '\n';
  return line.str();
}

}  // namespace

ENGINE_COMPONENT(LevelEditorStatsManager);

LevelEditorStatsManager& LevelEditorStatsManager::CreateInstance() {
  if (Instance()) engine::DestroyNow(&Instance()->Object());
  auto& manager = engine::NewObject<LevelEditorStatsManager>("LevelEditorStatsManager");
  manager.BecomeInstance();
  return manager;
}

void LevelEditorStatsManager::ResetStats() {
  // Taken out first, because Init clears the whole record, the name included.
  std::string levelId = std::move(stats_.levelIndex);
  Init();
  SetLevelId(std::move(levelId));
}

void LevelEditorStatsManager::ExportStats() {
  statsToExport.clear();
  const std::string now = engine::DateTime::Now().Format("MM/dd/yyyy HH:mm:ss");
  int test = 0;
  for (const auto& game : stats_.games)
    statsToExport.push_back({now, stats_.levelIndex, ++test, game.initialMoves, game.remainingMoves,
                             game.objectivesLeft, game.state});
}

bool LevelEditorStatsManager::SaveExport(const std::string& file) {
  std::string table = engine::Files::ReadText(file).value_or("");
  if (table.empty()) table = kHeader;
  // With 5 rows and 3 saved, rows 3 and 4 are added.
  for (std::size_t i = saved_; i < statsToExport.size(); ++i) table += LineOf(statsToExport[i]);
  if (!engine::Files::Write(file, table)) return false;
  // Moves on after a successful write, so a failed one leaves its rows for the next try.
  saved_ = statsToExport.size();
  return true;
}

}  // namespace game
