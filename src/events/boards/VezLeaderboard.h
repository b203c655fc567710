#pragma once

#include <functional>

#include "events/boards/ILeaderboardProvider.h"
#include "events/boards/LeaderboardProviderModule.h"

namespace online {
struct ScoreEntry;
}

namespace game {

// What a player has sent along with a score.
struct MetadataResult {
  int backgroundIndex = 0;
  int frameIndex = 0;
  int avatarIndex = 0;
  std::string playerId;    // The back-end's, where the entry names it.
  std::string playerName;  // Never filled: rows take the name that the service has.
};

// The challenges' boards with the game services. These know neither portraits nor the back-end's player ids,
// so both travel with each score as metadata.
class VezLeaderboard : public LeaderboardProviderModule, public ILeaderboardProvider {
 public:
  // Calls back at once. Metadata that can't be read counts as none: one player must not spoil the page for
  // all.
  static void CheckMetadata(const online::ScoreEntry& entry,
                            const std::function<void(const MetadataResult&)>& callback);

  engine::Task<PlayerLeaderboardScoresPage> GetScores(std::string leaderboard, int offset,
                                                      int limit) override;
  engine::Task<> AddScore(std::string leaderboard, std::int64_t score) override;
  engine::Task<int> RaiseScore(std::string leaderboard, std::string versionId, int total) override;
  engine::Task<PlayerLeaderboardScoresPage> GetPaginatedScores(std::string leaderboard, int offset,
                                                               int limit) override;
  engine::Task<std::optional<PlayerLeaderboardScores>> GetLeaderboardAroundPlayer(std::string leaderboard,
                                                                                  int rangeLimit) override;
  engine::Task<std::optional<PlayerLeaderboardEntry>> GetPlayerScore(std::string leaderboard,
                                                                     std::string versionId) override;
  engine::Task<std::optional<std::string>> GetLastLeaderboardVersion(std::string leaderboard) override;
  engine::Task<engine::DateTime> GetNextLeaderboardReset(std::string leaderboard) override;
};

}  // namespace game
