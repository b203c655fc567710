/*
 * Loads the standings of a ranked challenge and lays them out in a scrolling list.
 * InitializeLeaderboard clears the slots and starts Fetch, which hands the player's own entry and
 * then the board's rows to the two Handle methods. Each of these ends in DataUpdated, and the
 * second call shows the list. In slots_ a rank stands at its number less one, and the last place
 * is for the player's own row beyond rank 200.
 */
#include "social/challenges/ChallengeBoard.h"

#include <algorithm>

#include "account/players/PfUserDataClass.h"
#include "events/boards/LeaderboardController.h"
#include "foundation/logging/LogIt.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(AreaChallengeLeaderboard);
ENGINE_COMPONENT(BrunkosChallengeLeaderboard);

void ChallengeBoard::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_loadingPanelObject", m_loadingPanelObject);
  f("m_loopScrollRect", m_loopScrollRect);
  f("emptyNote", emptyNote_);
  f("row", row_);
  f("rowHeight", rowHeight_);
}

void ChallengeBoard::OnCreate() {
  Object().SetActive(false);
}

void ChallengeBoard::InitializeLeaderboard(const std::string& playerId) {
  // An earlier Fetch has to stop first, or its rows would land in the slots cleared here and count
  // as steps of this load.
  StopAllRoutines();
  slots_.assign(kRankedSlots + 1, {});
  m_dataUpdateIndex = 0;
  m_currentPlayerRank = -1;
  m_isExpired = !challenge_.IsRunning();
  currentPlayerId = playerId;
  ShowSlots();
  SetShown(emptyNote_, false);
  SetShown(m_loadingPanelObject, true);
  if (!IsSwitchedOn()) return EndWithoutRows(true);
  StartRoutine(Fetch());
}

engine::Routine ChallengeBoard::Fetch() {
  const std::optional<Standings> standings = co_await ReadStandings(challenge_, currentPlayerId);
  if (!standings) co_return EndWithoutRows(false);
  HandleRankCallbackForUser(true, standings->own.value_or(LeaderboardData()));
  HandleReceivedTopPlayers(true, standings->rows);
}

// The id is taken by value because a reference could dangle while the coroutine is suspended.
engine::Task<std::optional<ChallengeBoard::Standings>> ChallengeBoard::ReadStandings(
    const RankedChallenge& challenge, std::string playerId) {
  Standings read;
  try {
    read.own = co_await challenge.LookUpPlayer(playerId);
    // Refreshed before the rows are requested, so that they show the new state. An exception in
    // any of the three steps gives nullopt, not half-filled standings.
    co_await challenge.RefreshBoard();
    read.rows = co_await RequestTopPlayers(challenge.BoardName());
  } catch (const std::exception& failure) {
    LogIt::Warn("ChallengeBoard", std::string("The challenge's board can't be read: ") + failure.what());
    co_return std::nullopt;
  }
  co_return read;
}

// Success means that there is nothing to list, so the note appears. After a failure the list stays
// empty without it.
void ChallengeBoard::EndWithoutRows(bool success) {
  SetShown(m_loadingPanelObject, false);
  SetShown(emptyNote_, success);
  PlayerScoresRetrievedEvent(success);
}

engine::Task<std::vector<LeaderboardData>> ChallengeBoard::RequestTopPlayers(std::string boardName) {
  std::vector<LeaderboardData> rows;
  if (const auto entries = co_await LeaderboardController::Instance()->GetLeaderboard(boardName))
    for (const PlayerLeaderboardEntry& entry : *entries)
      rows.push_back({.playerId = entry.playerID,
                      .playerRank = entry.rank,
                      .playerScore = entry.score,
                      .playerName = entry.playerName});
  co_return rows;
}

void ChallengeBoard::HandleRankCallbackForUser(bool success, const LeaderboardData& own) {
  if (success) {
    m_currentPlayerRank = own.playerRank;
    // Rank 250 takes the extra slot; rank 40 comes with the board's rows and leaves it a
    // placeholder.
    slots_.back() =
        own.playerRank > kRankedSlots ? ChallengeSlot::Of(own, true, m_isExpired) : ChallengeSlot();
  }
  DataUpdated();
}

void ChallengeBoard::HandleReceivedTopPlayers(bool success, const std::vector<LeaderboardData>& rows) {
  PlayerScoresRetrievedEvent(success);
  // Stops short of the last slot, which HandleRankCallbackForUser fills.
  std::fill_n(slots_.begin(), kRankedSlots, ChallengeSlot());
  if (success) {
    for (const LeaderboardData& row : rows) {
      const bool isOwn = IsRowOf(row, currentPlayerId);
      if (isOwn) challenge_.PlayerRank() = row.playerRank;
      if (row.playerRank >= 1 && row.playerRank <= kRankedSlots)
        slots_[static_cast<std::size_t>(row.playerRank - 1)] = ChallengeSlot::Of(row, isOwn, m_isExpired);
    }
  }
  DataUpdated();
}

// A row carries the player's id at the game services or that at the back-end, whichever its provider knows.
bool ChallengeBoard::IsRowOf(const LeaderboardData& row, const std::string& playerId) {
  // Without this, two missing ids would count as a match.
  if (playerId.empty() || row.playerId.empty()) return false;
  return row.playerId == playerId || row.playerId == PfUserDataClass::PlayerId();
}

// Only the second step shows the list; further calls do nothing until InitializeLeaderboard sets
// the count back.
void ChallengeBoard::DataUpdated() {
  if (++m_dataUpdateIndex != 2) return;
  SetShown(m_loadingPanelObject, false);
  ShowSlots();
  SetShown(emptyNote_, m_loopScrollRectArraySource->rows.empty());
}

// Rank 10 gives 9 and an unknown rank of -1 gives 0. Rank 250 gives 198, so that ranks 199 and 200
// stand above the player's own row.
int ChallengeBoard::FirstSlotInView() const {
  return m_currentPlayerRank > kRankedSlots ? kRankedSlots - 2 : std::max(m_currentPlayerRank - 1, 0);
}

// Placeholders take no room in the list.
void ChallengeBoard::ShowSlots() {
  const auto isFilled = [](const ChallengeSlot& slot) { return !slot.IsPlaceholder(); };
  std::vector<ChallengeSlot> filled;
  std::ranges::copy_if(slots_, std::back_inserter(filled), isFilled);
  m_loopScrollRect->SetSource(&m_loopScrollRectArraySource.emplace(std::move(filled), row_, rowHeight_));
  // Turns the slot into a position in the shortened list by counting the filled slots before it.
  // If the player has rank 10 and only ranks 8 to 12 are filled, slot 9 becomes position 2.
  m_loopScrollRect->Reload(
      static_cast<int>(std::count_if(slots_.begin(), slots_.begin() + FirstSlotInView(), isFilled)));
}

}  // namespace game
