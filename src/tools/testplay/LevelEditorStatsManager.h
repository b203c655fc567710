#pragma once

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"
#include "tools/testplay/LevelEditorStatsData.h"

namespace game {

// Carries the statistics of a test from the editor's scene through all retries. There is none for a level
// that is tried out from the command line.
class LevelEditorStatsManager : public engine::Component, public Singleton<LevelEditorStatsManager> {
 public:
  struct ExportableStats {
    std::string dateTime;
    std::string levelId;
    int test = 0;  // From 1.
    int initialMoves = 0;
    int restMoves = 0;
    int objectivesLeft = 0;
    std::string state;
  };

  // With an empty record, in place of the one before.
  static LevelEditorStatsManager& CreateInstance();

  void Init() {
    stats_ = {};
    saved_ = 0;
  }
  void SetLevelId(std::string levelId) { stats_.SetLevel(std::move(levelId)); }
  void Play() { stats_.Play(); }
  void Win(int initial, int bubbleCount) { stats_.Win(initial, bubbleCount); }
  void Lose(int remaining, int initial) { stats_.Lose(remaining, initial); }
  const LevelEditorStatsData& GetStats() const { return stats_; }
  // The level's id stays.
  void ResetStats();

  // Makes a row of each finished play.
  void ExportStats();
  std::vector<ExportableStats> statsToExport;
  // Adds those that it hasn't saved yet to a table, which keeps the rows of earlier tests.
  [[nodiscard]] bool SaveExport(const std::string& file);

 private:
  LevelEditorStatsData stats_;
  std::size_t saved_ = 0;  // So many of the rows.
};

}  // namespace game
