/*
 * Takes the player's rank from the entry that GetFinalScore answers; without an entry it throws,
 * so callers must expect an exception.
 */
#include "social/providers/ILeaderboardProvider.h"

#include <stdexcept>

namespace game {

engine::Task<int> ILeaderboardProvider::GetPlayerRank(std::string leaderboard, std::string versionId) {
  const std::optional<PlayerLeaderboardEntry> entry = co_await GetFinalScore(leaderboard, versionId);
  if (!entry) throw std::runtime_error("The player has no score on " + leaderboard);
  co_return entry->rank;
}

}  // namespace game
