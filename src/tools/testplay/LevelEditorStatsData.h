#pragma once

#include <string>
#include <vector>

namespace game {

// How the test plays of one level went. Never saved.
struct LevelEditorStatsData {
  // One finished play.
  struct GameStatData {
    int initialMoves = 0;
    int remainingMoves = 0;  // 0 for a loss.
    int objectivesLeft = 0;  // 0 for a win.
    std::string state;       // "Win" or "Lose".
  };

  std::string levelIndex;  // The name that the editor showed.
  int timesPlayed = 0;
  int winAmount = 0;
  float winRate = 0;  // From 0 to 1; 0 while a play is under way.
  std::vector<GameStatData> games;

  void SetLevel(std::string levelId) { levelIndex = std::move(levelId); }
  void Play();
  void Win(int initial, int remaining);
  void Lose(int objectives, int initial);
  void addGame(std::string state, int initial, int remaining, int objectives);
  void calculateWinRate();
};

}  // namespace game
