/*
 * Counts plays and wins of a level and records the result of each finished play. Play raises the
 * count first, so the rate that Win and Lose work out includes the current play.
 */
#include "tools/testplay/LevelEditorStatsData.h"

namespace game {

void LevelEditorStatsData::Play() {
  ++timesPlayed;
  winRate = 0;
}

void LevelEditorStatsData::Win(int initial, int remaining) {
  ++winAmount;
  calculateWinRate();
  addGame("Win", initial, remaining, 0);
}

void LevelEditorStatsData::Lose(int objectives, int initial) {
  calculateWinRate();
  addGame("Lose", initial, 0, objectives);
}

void LevelEditorStatsData::addGame(std::string state, int initial, int remaining, int objectives) {
  games.push_back({initial, remaining, objectives, std::move(state)});
}

void LevelEditorStatsData::calculateWinRate() {
  // 3 wins in 4 plays give 0.75.
  if (timesPlayed > 0) winRate = static_cast<float>(winAmount) / static_cast<float>(timesPlayed);
}

}  // namespace game
