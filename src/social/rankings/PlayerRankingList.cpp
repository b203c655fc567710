/*
 * Turns a fetched board into the rows of a recycling list and fills the pinned copy of the own
 * row. Subclasses hand their rows to SetEntries, which rebuilds _data and tells RankingList where
 * the own row stands. If it is not among them, the base class runs GetPlayerScore, which asks for
 * that row alone.
 */
#include "social/rankings/PlayerRankingList.h"

#include <algorithm>

#include "account/players/PfUserDataClass.h"
#include "account/statistics/PfLeaderboards.h"
#include "foundation/services/ResourceService.h"
#include "foundation/services/ServiceLocator.h"
#include "social/cards/PopupViewer.h"
#include "social/rows/TeamBattleLeaderboardRow.h"
#include "ui/screens/AnswerOf.h"

namespace game {

void PlayerRankingList::Initialize(UIStateManager& service) {
  playerLeaderboardCellView = ServiceLocator::Instance().GetService<ResourceService>().GetLeaderboardRow();
  _data.clear();
  RankingList::Initialize(service);
}

void PlayerRankingList::SetEntries(std::vector<PlayerLeaderboardEntry> entries) {
  _data.clear();
  int playerIndex = -1;
  for (PlayerLeaderboardEntry& entry : entries) {
    // Taken before the append, so it is the index this entry is about to get; it stays -1 if no
    // entry is the player's.
    if (entry.isPlayer) playerIndex = static_cast<int>(_data.size());
    _data.emplace_back(std::move(entry));
  }
  ShowRows(playerIndex);
  if (playerIndex >= 0) SetPlayerData(_data[static_cast<std::size_t>(playerIndex)]);
}

engine::Routine PlayerRankingList::GetPlayerScore() {
  const std::string playerId = PfUserDataClass::PlayerId();
  PlayerLeaderboardScores around = co_await AnswerOf<PlayerLeaderboardScores>([&](auto answer) {
    PfModule::Get<PfLeaderboards>().GetLeaderboardByPlayerID(playerId, LeaderboardKey(), 1, answer);
  });
  // The answer is searched by id, as it may hold no row of the player; the pinned row then stays
  // hidden, as ShowRows(-1) left it.
  const auto own = std::ranges::find(around.entries, playerId, &PlayerLeaderboardEntry::playerID);
  if (own == around.entries.end()) co_return;
  own->isPlayer = true;
  SetPlayerData(EntryInfo(*own));
}

void PlayerRankingList::SetPlayerData(const EntryInfo& entry) {
  playerRow->Object().SetActive(true);
  playerRow->Object().Get<TeamBattleLeaderboardRow>()->SetData(entry, IsWeekly(), 0, false, IsWeekly(), {});
}

engine::GameObject& PlayerRankingList::CellFor(engine::RecyclingList&, int index) {
  auto& row = TakeRow<TeamBattleLeaderboardRow>(playerLeaderboardCellView, index);
  row.SetData(_data[static_cast<std::size_t>(index)], IsWeekly(), index, false, IsWeekly(),
              [this](TeamBattleLeaderboardRow& tapped) { CellViewSelected(tapped); });
  return row.Object();
}

void PlayerRankingList::CellViewSelected(TeamBattleLeaderboardRow& row) {
  SelectOnly(_data, row.DataIndex);
  // A copy, so clearing the two flags leaves the row's own entry as it was.
  PlayerLeaderboardEntry entry = *row.Data().entry;
  entry.isFromFriendView = entry.isFromClanView = false;
  PopupViewer::ShowSelectedPlayerPopup(entry, IsWeekly());
}

}  // namespace game
