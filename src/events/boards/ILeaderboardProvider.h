#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "account/statistics/PlayerLeaderboardEntry.h"
#include "engine/routines/Task.h"

namespace game {

// Whoever keeps the challenges' boards; the LeaderboardController has the one in use. No operation is done
// within the call that starts it.
class ILeaderboardProvider {
 public:
  virtual ~ILeaderboardProvider() = default;

  // With portraits, where the service has them. A read that fails gives no rows, or fails the task.
  virtual engine::Task<PlayerLeaderboardScoresPage> GetScores(std::string leaderboard, int offset = 0,
                                                              int limit = 20) = 0;
  // The board adds it to what the player has. Fails when it has not arrived.
  virtual engine::Task<> AddScore(std::string leaderboard, std::int64_t score) = 0;
  // Gives the player the rest to so much in that version, and answers how much of it the player's team has
  // still to be told. Sent again, it counts once. The one here can't add to a version that is over.
  virtual engine::Task<int> RaiseScore(std::string leaderboard, std::string versionId, int total);
  // As GetScores, with only id, name, score and rank.
  virtual engine::Task<PlayerLeaderboardScoresPage> GetPaginatedScores(std::string leaderboard,
                                                                       int offset = 10, int limit = 10) = 0;
  // The player, with up to `rangeLimit` rows above and below. A read that fails gives no rows, or none.
  virtual engine::Task<std::optional<PlayerLeaderboardScores>> GetLeaderboardAroundPlayer(
      std::string leaderboard, int rangeLimit = 10) = 0;
  // None only for a player without a score: prizes hang on it, so a read that fails fails the task. Without a
  // version, the live one is read.
  virtual engine::Task<std::optional<PlayerLeaderboardEntry>> GetPlayerScore(std::string leaderboard,
                                                                             std::string versionId = {}) = 0;
  // Fails for a player without a score, too.
  engine::Task<int> GetPlayerRank(std::string leaderboard, std::string versionId = {});
  // None when it can't be read.
  virtual engine::Task<std::optional<std::string>> GetLastLeaderboardVersion(std::string leaderboard) = 0;
  // "Never" when it can't be read, and for a board without resets.
  virtual engine::Task<engine::DateTime> GetNextLeaderboardReset(std::string leaderboard) = 0;
};

}  // namespace game
