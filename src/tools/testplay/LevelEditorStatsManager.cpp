#include "tools/testplay/LevelEditorStatsManager.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <filesystem>
#include <optional>

#include "engine/data/DateTime.h"
#include "engine/data/Format.h"
#include "engine/files/Files.h"
#include "engine/objects/GameObject.h"

namespace game {
namespace {

constexpr const char* kHeader = "Date,Level,Test,Initial moves,Moves left,Objectives left,Result\n";

// A file's name may have what parts the cells of a table.
std::string CellOf(const std::string& text) {
  if (text.find_first_of(",\"\n") == text.npos) return text;
  std::string cell = "\"";
  for (char letter : text) cell += letter == '"' ? "\"\"" : std::string(1, letter);
  return cell + '"';
}

std::string LineOf(const LevelEditorStatsManager::ExportableStats& row) {
  return engine::Format("{0},{1},{2},{3},{4},{5},{6}", row.dateTime, CellOf(row.levelId), row.test,
                        row.initialMoves, row.restMoves, row.objectivesLeft, row.state);
}

// While it lives, other games that add to a table of the folder wait. The system ends it with its game.
class TurnInFolder {
 public:
  explicit TurnInFolder(const std::string& folder)
      : folder_(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
    if (folder_ >= 0) flock(folder_, LOCK_EX);
  }
  TurnInFolder(const TurnInFolder&) = delete;
  TurnInFolder& operator=(const TurnInFolder&) = delete;
  ~TurnInFolder() {
    if (folder_ >= 0) close(folder_);
  }

 private:
  int folder_;
};

}  // namespace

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
  statsToExport.clear();
  const std::string now = engine::DateTime::Now().Format("MM/dd/yyyy HH:mm:ss");
  int test = 0;
  for (const auto& game : stats_.games)
    statsToExport.push_back({now, stats_.levelIndex, ++test, game.initialMoves, game.remainingMoves,
                             game.objectivesLeft, game.state});
}

bool LevelEditorStatsManager::SaveExport(const std::string& file) {
  const TurnInFolder turn(std::filesystem::path(file).parent_path().string());
  const std::optional<std::string> earlier =
      engine::Files::Exists(file) ? engine::Files::ReadText(file) : std::string();
  if (!earlier) return false;
  std::string table = earlier->find_first_not_of("\r\n") == earlier->npos ? kHeader : *earlier;
  const std::string lineEnd = table.find("\r\n") == table.npos ? "\n" : "\r\n";
  if (!table.ends_with('\n')) table += lineEnd;

  std::vector<std::string> lines = savedLines_;
  lines.resize(statsToExport.size());
  for (std::size_t i = 0; i < lines.size(); ++i) {
    // Somebody may have emptied the table since, or put an older one in its place.
    if (!lines[i].empty() && table.find(lines[i]) != table.npos) continue;
    lines[i] = LineOf(statsToExport[i]);
    table += lines[i] + lineEnd;
  }
  if (!engine::Files::Write(file, table)) return false;
  savedLines_ = std::move(lines);
  return true;
}

}  // namespace game
