/*
 * Declares the provider that LeaderboardController uses when the configuration names PlayFab. It
 * has no fields of its own, and the inherited RaiseScore and GetPlayerRank run on the calls
 * overridden here.
 */
#pragma once

#include "events/boards/ILeaderboardProvider.h"
#include "events/boards/LeaderboardProviderModule.h"

namespace game {

// The challenges' boards with the game's own back-end, where each is a statistic of the players. Its rows
// have no portraits.
class PfLeaderboard : public LeaderboardProviderModule, public ILeaderboardProvider {
 public:
  // A failed read sets the page's hasFailed instead of throwing.
  engine::Task<PlayerLeaderboardScoresPage> GetScores(std::string leaderboard, int offset,
                                                      int limit) override;
  engine::Task<> AddScore(std::string leaderboard, std::int64_t score) override;
  engine::Task<PlayerLeaderboardScoresPage> GetPaginatedScores(std::string leaderboard, int offset,
                                                               int limit) override;
  engine::Task<std::optional<PlayerLeaderboardScores>> GetLeaderboardAroundPlayer(std::string leaderboard,
                                                                                  int rangeLimit) override;
  // Throws on a failed read or a version that isn't a whole number, so an empty result means that
  // the player has no row.
  engine::Task<std::optional<PlayerLeaderboardEntry>> GetPlayerScore(std::string leaderboard,
                                                                     std::string versionId) override;
  engine::Task<std::optional<std::string>> GetLastLeaderboardVersion(std::string leaderboard) override;
  engine::Task<engine::DateTime> GetNextLeaderboardReset(std::string leaderboard) override;
};

}  // namespace game
