#include "tools/testplay/LevelEditorStatsData.h"

namespace game {

void LevelEditorStatsData::Play() {
  ++timesPlayed;
  winRate = 0;
}

void LevelEditorStatsData::Win(int initial, int remaining) {
  ++winAmount;
  AddGame({.initialMoves = initial, .remainingMoves = remaining, .state = "Win"});
}

void LevelEditorStatsData::Lose(int objectives, int initial) {
  AddGame({.initialMoves = initial, .objectivesLeft = objectives, .state = "Lose"});
}

void LevelEditorStatsData::AddGame(GameStatData game) {
  if (timesPlayed > 0) winRate = static_cast<float>(winAmount) / static_cast<float>(timesPlayed);
  games.push_back(std::move(game));
}

}  // namespace game
