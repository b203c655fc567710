/*
 * Separates the calls for statistics from the class that makes them, so that users of the
 * interface don't depend on the back-end client. The calls return nothing: the outcome comes later
 * through the callbacks, one for an answer and one for a failure.
 */
#pragma once

#include "account/backend/FabExecuter.h"
#include "account/statistics/StatisticResults.h"

namespace game {

// The calls that write and read players' statistics.
class IFabLeaderboard {
 public:
  // Lets an implementation be deleted through a pointer to the interface.
  virtual ~IFabLeaderboard() = default;

  // Entries may carry Earned and Receipt here, and the player may be somebody else, such as the
  // owner of a team.
  virtual void UpdateStatisticListByPlayerID(const std::string& playerId,
                                             const std::vector<PlayerStatistic>& statistics,
                                             OnAnswer<online::FunctionAnswer> onUpdate,
                                             OnFailed onFailed) = 0;
  // Of the signed-in player.
  virtual void UpdateStatisticList(const std::vector<PlayerStatistic>& statistics,
                                   OnAnswer<online::Nothing> onUpdate, OnFailed onFailed) = 0;
  // The answer is a leaderboard, not a bare number, so the value has to be taken from its row.
  virtual void GetPlayerStatistic(const std::string& playerId, const std::string& statisticName,
                                  OnAnswer<online::LeaderboardAnswer> onGet, OnFailed onFailed) = 0;
  // Of the signed-in player.
  virtual void GetPlayerStatisticList(const std::vector<std::string>& statistics,
                                      OnAnswer<online::StatisticList> onGet, OnFailed onFailed) = 0;
};

// Has no fields of its own, so calls that overlap share nothing in this class.
class FabLeaderboard : public FabExecuter, public IFabLeaderboard {
 public:
  void UpdateStatisticListByPlayerID(const std::string& playerId,
                                     const std::vector<PlayerStatistic>& statistics,
                                     OnAnswer<online::FunctionAnswer> onUpdate, OnFailed onFailed) override;
  void UpdateStatisticList(const std::vector<PlayerStatistic>& statistics, OnAnswer<online::Nothing> onUpdate,
                           OnFailed onFailed) override;
  void GetPlayerStatistic(const std::string& playerId, const std::string& statisticName,
                          OnAnswer<online::LeaderboardAnswer> onGet, OnFailed onFailed) override;
  void GetPlayerStatisticList(const std::vector<std::string>& statistics,
                              OnAnswer<online::StatisticList> onGet, OnFailed onFailed) override;
};

}  // namespace game
