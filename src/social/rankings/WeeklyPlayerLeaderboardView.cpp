/*
 * Loads the weekly board, enters the player on the way and counts down to its end. LoadRows starts
 * a chain: a first read for the board's version, a lookup of the own row in that version,
 * EnterWeek, a limited wait for the statistics, and a second read whose rows are shown. The key is
 * taken once and handed down, so every step concerns the same board.
 */
#include "social/rankings/WeeklyPlayerLeaderboardView.h"

#include <algorithm>

#include "account/backend/PfConstants.h"
#include "account/players/PfUserDataClass.h"
#include "account/statistics/PfLeaderboards.h"
#include "engine/canvas/Button.h"
#include "engine/data/Format.h"
#include "foundation/services/ServerTime.h"
#include "social/cards/PopupViewer.h"
#include "social/rankings/RankingPaneView.h"
#include "ui/popups/NetworkServiceErrorHandler.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(WeeklyPlayerLeaderboardView);

namespace {

engine::Task<PlayerLeaderboardScores> ReadBoard(const std::string& key) {
  return PfModule::Get<PfLeaderboards>().GetLeaderboard(false, key, 0, RankingList::kMaxRows);
}

engine::Task<PlayerLeaderboardScores> ReadOwnRow(const std::string& key, int version) {
  return PfModule::Get<PfLeaderboards>().GetPlayerScore(PfUserDataClass::PlayerId(), key, version);
}

// Without them the player may not be on the board yet, or lack the last points.
engine::Routine AwaitOwnStatistics() {
  // The wait gives up after this time, and the board is then read with whatever has arrived.
  constexpr double kMostSeconds = 5;
  const double end = engine::Time::Real() + kMostSeconds;
  co_await engine::Until(
      [end] { return !PfUserDataClass::IsSendingStatistics() || engine::Time::Real() >= end; });
}

// The first look in a week also fixes the player's bracket, unless the week's points stand in it already.
// They may stand in the last bracket, too, and follow.
void EnterWeek(int week, const std::string& key, bool hasEntry) {
  if (!hasEntry) PfUserDataClass::EnterLeaderboard(key);
  // Keeps the bracket's level from being written again in the same week. With 11 stored and week
  // 12 running, 12 is stored along with the current level if there is no entry; once 12 is stored,
  // later looks skip both.
  if (week > PfUserDataClass::GetStatistic(PfConstants::WeeklyVersionsIndexKey)) {
    PfUserDataClass::UpdateStatistic(PfConstants::WeeklyVersionsIndexKey, week);
    if (!hasEntry)
      PfUserDataClass::UpdateStatistic(PfConstants::WeeklyLevelIndexKey, PfUserDataClass::GetPlayerLevel());
  }
  PfUserDataClass::SaveUserStatistics();
}

}  // namespace

void WeeklyPlayerLeaderboardView::Fields(engine::Fields& f) {
  PlayerRankingList::Fields(f);
  f("timeLeftText", timeLeftText);
  f("infoButton", infoButton);
}

void WeeklyPlayerLeaderboardView::Initialize(UIStateManager& service) {
  View = this;
  PlayerRankingList::Initialize(service);
  if (infoButton) infoButton->Clicked.Add(this, &WeeklyPlayerLeaderboardView::ShowWeeklyInfoPopup);
}

void WeeklyPlayerLeaderboardView::OnHide() {
  PlayerRankingList::OnHide();
  SetShown(infoButton, false);
}

std::string WeeklyPlayerLeaderboardView::LeaderboardKey() const {
  return PfUserDataClass::GetWeeklyLeaderboardKey(false);
}

engine::Routine WeeklyPlayerLeaderboardView::LoadRows() {
  co_await LoadLeaderboardScores(LeaderboardKey());
  // Reached after a failed load as well, since LoadLeaderboardScores returns normally either way.
  SetShown(infoButton, true);
}

engine::Routine WeeklyPlayerLeaderboardView::LoadLeaderboardScores(std::string key) {
  // Only the success and the version of this read are used. Its rows are not shown, because they
  // may lack the entry that EnterWeek makes.
  const PlayerLeaderboardScores board = co_await ReadBoard(key);
  if (!board.isSuccess) {
    SetShown(timeLeftText, false);
    co_return ShowFailure();
  }
  // Asking for the board's own version keeps the answer to the same week. Success without entries
  // means that the player has yet to be entered; a failure must not be taken for that, so it ends
  // the load.
  const PlayerLeaderboardScores own = co_await ReadOwnRow(key, board.version);
  if (!own.isSuccess) co_return HandleNetworkError();
  EnterWeek(board.version, key, !own.entries.empty());
  co_await AwaitOwnStatistics();
  co_await UpdateLeaderboardData(key);
}

engine::Routine WeeklyPlayerLeaderboardView::UpdateLeaderboardData(std::string key) {
  PlayerLeaderboardScores board = co_await ReadBoard(key);
  if (!board.isSuccess) co_return ShowFailure();
  // Despite its name, timeLeft is the moment the week ends, not a duration; ShowTimeLeft subtracts
  // the server's clock from it.
  _endTimeEvent = board.timeLeft;
  ShowTimeLeft();
  SetEntries(std::move(board.entries));
}

// For a failed lookup of the own row; a failed read of the board stops at ShowFailure.
void WeeklyPlayerLeaderboardView::HandleNetworkError() {
  ShowFailure();
  RankingPaneView::Unreachable();
  NetworkServiceErrorHandler::CallGenericNoInternetEvent();
}

void WeeklyPlayerLeaderboardView::ShowWeeklyInfoPopup() {
  PopupViewer::ShowWeeklyInfoPanelPopup();
}

void WeeklyPlayerLeaderboardView::OnUpdate() {
  PlayerRankingList::OnUpdate();
  // The early return in the base class leaves only its own OnUpdate, so visibility is tested again
  // here.
  if (_isVisible) ShowTimeLeft();
}

void WeeklyPlayerLeaderboardView::ShowTimeLeft() {
  const bool isKnown = _endTimeEvent && ServerTime::isServerTimeFetched();
  SetShown(timeLeftText, isKnown);
  if (!isKnown) return;
  // Held at zero, so that a week that ends while the view is open doesn't show a negative time.
  const auto left = std::max(*_endTimeEvent - ServerTime::GetCurrentServerDateTime(), engine::TimeSpan());
  // Days come first: 2 days, 3 hours, 4 minutes and 5 seconds read 02:03:04:05.
  timeLeftText->SetText(engine::Format("{0:00}:{1:00}:{2:00}:{3:00}", left.Days(), left.Hours(),
                                       left.Minutes(), left.Seconds()));
}

}  // namespace game
