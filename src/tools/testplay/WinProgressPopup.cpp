/*
 * Shows the statistics of the test plays and offers to retry, reset, export or leave. The buttons
 * reach their methods through the names given in Methods. The numbers come from the statistics
 * manager, which may be missing; the popup then leaves its texts alone. RetryLevel counts a new
 * play before the scene loads, and the game adds its result when it ends, so the count runs ahead
 * of the list of games during a play.
 */
#include "tools/testplay/WinProgressPopup.h"

#include <filesystem>

#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "engine/canvas/Text.h"
#include "engine/data/Format.h"
#include "engine/objects/Methods.h"
#include "tools/testplay/LevelEditorStatsManager.h"
#include "tools/testplay/TestPlay.h"

namespace game {

using shooter::LoadingScreen;

ENGINE_COMPONENT(WinProgressPopup);

void WinProgressPopup::Fields(engine::Fields& f) {
  AnimatorPopup::Fields(f);
  f("globalStatsText", globalStatsText);
  f("gameStatsText", gameStatsText);
  f("exportText", exportText_);
}

void WinProgressPopup::Methods(engine::Methods& m) {
  AnimatorPopup::Methods(m);
  m("RetryLevel", &WinProgressPopup::RetryLevel);
  m("ResetStats", &WinProgressPopup::ResetStats);
  m("ExportStats", &WinProgressPopup::ExportStats);
  m("Next", &WinProgressPopup::Next);
}

void WinProgressPopup::OnIntroStart() {
  AnimatorPopup::OnIntroStart();
  // Clears the message of an earlier export.
  exportText_->SetText({});
  RefreshScreen();
}

void WinProgressPopup::RetryLevel() {
  // A double click is one play.
  if (LoadingScreen::IsLoading()) return;
  // Without a level there would be no game to leave. The editor tells what is wrong with the file.
  if (!CanLoadTestPlay()) return Next();
  // Counted after the checks above, so a click that starts no play doesn't lower the win rate.
  if (auto* manager = LevelEditorStatsManager::Instance()) manager->Play();
  shooter::BaseGameInitializer::PlayLevel(engine::World::Instance().ActiveSceneName(), true);
}

void WinProgressPopup::Next() {
  // A load that is under way, such as a retry, would otherwise be followed by a second one.
  if (!LoadingScreen::IsLoading()) NextEvent();
}

void WinProgressPopup::ResetStats() {
  if (auto* manager = LevelEditorStatsManager::Instance()) manager->ResetStats();
  RefreshScreen();
}

void WinProgressPopup::ExportStats() {
  auto* manager = LevelEditorStatsManager::Instance();
  if (!manager) return;
  manager->ExportStats();
  // Asked before saving, so that no table with a heading alone is written.
  if (manager->statsToExport.empty()) return exportText_->SetText("There are no tries to save.");
  // The table takes the level's name: levels/12.json gives levels/12.csv.
  const std::string file = std::filesystem::path(TestPlayFile()).replace_extension("csv").string();
  exportText_->SetText((manager->SaveExport(file) ? "Saved " : "Not saved: ") + file);
}

void WinProgressPopup::RefreshScreen() {
  const auto* manager = LevelEditorStatsManager::Instance();
  if (!manager) return;
  const LevelEditorStatsData& stats = manager->GetStats();
  if (globalStatsText)
    globalStatsText->SetText(engine::Format("{0}\nTimes Played: {1}\nWins: {2}\nWin Rate: {3}%",
                                            stats.levelIndex, stats.timesPlayed, stats.winAmount,
                                            stats.winRate * 100));
  // The latest play has a result only when the list is as long as the count. With no plays, or
  // with one still unfinished, the text stays as it is.
  if (!gameStatsText || stats.timesPlayed < 1 || stats.timesPlayed > std::ssize(stats.games)) return;
  // Plays count from 1 and the list from 0: the third play is games[2].
  const auto& game = stats.games[static_cast<std::size_t>(stats.timesPlayed - 1)];
  gameStatsText->SetText(
      engine::Format("{0}\nInitial Moves: {1}\nRemaining Moves: {2}\nRemaning Objectives: {3}", game.state,
                     game.initialMoves, game.remainingMoves, game.objectivesLeft));
}

}  // namespace game
