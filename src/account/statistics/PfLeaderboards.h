#pragma once

#include "account/backend/FabExecuter.h"
#include "account/backend/PfModule.h"
#include "account/statistics/StatisticResults.h"
#include "engine/routines/Task.h"

namespace game {

struct ClanMember;
struct PlayerLeaderboardScores;

// Players' statistics, each of which is also a leaderboard. Every operation reports once, also a failure.
class IPfLeaderboards {
 public:
  virtual ~IPfLeaderboards() = default;

  virtual void UpdateStatisticList(const std::string& playerID,
                                   const std::vector<PlayerStatistic>& statistics,
                                   OnResult<BaseResult> callback = {}) = 0;
  // 0 for a player who lacks it.
  virtual void GetPlayerStatisticList(const std::string& playerID, const std::string& statisticName,
                                      OnResult<GetStatisticResult> callback) = 0;
  // Of the signed-in player.
  virtual void UpdatePlayerStatisticList(const std::vector<PlayerStatistic>& statistics,
                                         OnResult<BaseResult> callback = {}) = 0;
  // The rows around a player.
  virtual void GetLeaderboardByPlayerID(const std::string& playerID, const std::string& leaderboard,
                                        int limit, OnResult<PlayerLeaderboardScores> callback) = 0;
  // The best 50 of the signed-in player and friends, whatever the limit.
  virtual void GetFriendLeaderboardAroundPlayer(const std::string& playerId, const std::string& leaderboard,
                                                int limit, OnResult<PlayerLeaderboardScores> callback) = 0;
  // The member's score becomes that of the signed-in player, whoever the member is.
  virtual void UpdatePlayerPlayerGroupScore(const ClanMember& member,
                                            OnAnswer<online::Nothing> onSuccess = {},
                                            OnFailed onError = {}) = 0;
};

class PfLeaderboards : public PfModule, public IPfLeaderboards {
 public:
  void UpdateStatisticList(const std::string& playerID, const std::vector<PlayerStatistic>& statistics,
                           OnResult<BaseResult> callback = {}) override;
  void GetPlayerStatisticList(const std::string& playerID, const std::string& statisticName,
                              OnResult<GetStatisticResult> callback) override;
  void UpdatePlayerStatisticList(const std::vector<PlayerStatistic>& statistics,
                                 OnResult<BaseResult> callback = {}) override;
  void GetLeaderboardByPlayerID(const std::string& playerID, const std::string& leaderboard, int limit,
                                OnResult<PlayerLeaderboardScores> callback) override;
  void GetFriendLeaderboardAroundPlayer(const std::string& playerId, const std::string& leaderboard,
                                        int limit, OnResult<PlayerLeaderboardScores> callback) override;
  void UpdatePlayerPlayerGroupScore(const ClanMember& member, OnAnswer<online::Nothing> onSuccess = {},
                                    OnFailed onError = {}) override;

  // As UpdateStatisticList, and tells how the statistics now stand.
  void UpdateStatisticListByPlayerID(const std::string& playerId,
                                     const std::vector<PlayerStatistic>& statistics,
                                     OnResult<GetStatisticListResult> callback = {});
  // Of the signed-in player, by their names.
  void GetPlayerStatisticsList(const std::vector<std::string>& statistics,
                               OnResult<GetStatisticListResult> callback);

  // A page, from position 0. The rows of a group leaderboard show team logos in place of portraits.
  void GetLeaderboard(bool isGroupLeaderboard, const std::string& leaderboard, int startPosition,
                      int maxResultsCount, OnResult<PlayerLeaderboardScores> callback);
  engine::Task<PlayerLeaderboardScores> GetLeaderboard(bool isGroupLeaderboard, std::string leaderboard,
                                                       int startPosition, int maxResultsCount);
  // A success without a row means that the player has no score in that version.
  engine::Task<PlayerLeaderboardScores> GetPlayerScore(std::string playerId, std::string leaderboard,
                                                       int versionId);
};

}  // namespace game
