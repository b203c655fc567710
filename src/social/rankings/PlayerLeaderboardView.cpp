/*
 * Supplies the shared player ranking with the board for PfConstants::PlayerLevelKey: one read of
 * at most kMaxRows rows, which ends in ShowFailure or SetEntries.
 */
#include "social/rankings/PlayerLeaderboardView.h"

#include "account/backend/PfConstants.h"
#include "account/statistics/PfLeaderboards.h"

namespace game {

ENGINE_COMPONENT(PlayerLeaderboardView);

void PlayerLeaderboardView::Initialize(UIStateManager& service) {
  View = this;
  PlayerRankingList::Initialize(service);
}

std::string PlayerLeaderboardView::LeaderboardKey() const {
  return PfConstants::PlayerLevelKey;
}

engine::Routine PlayerLeaderboardView::LoadRows() {
  PlayerLeaderboardScores board =
      co_await PfModule::Get<PfLeaderboards>().GetLeaderboard(false, LeaderboardKey(), 0, kMaxRows);
  if (!board.isSuccess) co_return ShowFailure();
  // The own row can be dropped here too; SetEntries then finds no player.
  std::erase_if(board.entries, [](const PlayerLeaderboardEntry& entry) { return entry.score <= 0; });
  SetEntries(std::move(board.entries));
}

}  // namespace game
