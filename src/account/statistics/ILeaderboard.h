#pragma once

#include "account/backend/FabExecuter.h"
#include "account/backend/PfModule.h"
#include "account/statistics/StatisticResults.h"

namespace game {

struct ClanMember;
struct PlayerLeaderboardScores;

// The scores of players and team mates; found in the ServiceLocator.
class ILeaderboard {
 public:
  virtual ~ILeaderboard() = default;

  virtual void UpdateStatisticListByPlayerID(const std::string& playerID,
                                             const std::vector<PlayerStatistic>& statistics,
                                             OnResult<BaseResult> callback = {}) = 0;
  // The rows around a player.
  virtual void GetGroupLeaderboardByPlayerID(const std::string& playerID, const std::string& leaderboard,
                                             int limit, OnResult<PlayerLeaderboardScores> callback) = 0;
  // The members of the player's team, the highest score first. Fails without a team.
  virtual void GetGroupLeaderboard(OnResult<PlayerLeaderboardScores> callback) = 0;
  // The member's score becomes that of the signed-in player.
  virtual void UpdatePlayerStatistic(const ClanMember& member, OnAnswer<online::Nothing> onSuccess = {},
                                     OnFailed onError = {}) = 0;
};

}  // namespace game
