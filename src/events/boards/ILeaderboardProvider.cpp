/*
 * Builds two operations from a provider's virtual calls, turning a wanted total into the
 * difference to send, and an entry into a rank.
 */
#include "events/boards/ILeaderboardProvider.h"

#include <stdexcept>

#include "online/GameServices.h"

namespace game {

engine::Task<int> ILeaderboardProvider::RaiseScore(std::string leaderboard, std::string versionId,
                                                   int total) {
  const std::string player = online::GameServices::Instance().PlayerId();
  // AddScore names no version, so points for any but the latest are dropped; so they are when the
  // version can't be read.
  if (co_await GetLastLeaderboardVersion(leaderboard) != versionId) co_return 0;
  const std::optional<PlayerLeaderboardEntry> entry = co_await GetPlayerScore(leaderboard, versionId);
  // A total of 50 with 30 on the board leaves 20.
  const int rest = total - (entry ? entry->score : 0);
  // Another player may have signed in meanwhile.
  if ((entry && rest <= 0) || player != online::GameServices::Instance().PlayerId()) co_return 0;
  co_await AddScore(leaderboard, rest);
  co_return rest;
}

engine::Task<int> ILeaderboardProvider::GetPlayerRank(std::string leaderboard, std::string versionId) {
  const std::optional<PlayerLeaderboardEntry> entry = co_await GetPlayerScore(leaderboard, versionId);
  if (!entry) throw std::runtime_error("The player has no score on " + leaderboard);
  co_return entry->rank;
}

}  // namespace game
