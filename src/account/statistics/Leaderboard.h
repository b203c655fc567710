/*
 * Implements ILeaderboard on top of the PfLeaderboards module, which Init looks up and the
 * forwarding methods then use.
 */
#pragma once

#include "account/statistics/ILeaderboard.h"

namespace game {

class IPfLeaderboards;

class Leaderboard : public ILeaderboard {
 public:
  // Before any of the others.
  void Init();

  void UpdateStatisticListByPlayerID(const std::string& playerID,
                                     const std::vector<PlayerStatistic>& statistics,
                                     OnResult<BaseResult> callback = {}) override;
  void GetGroupLeaderboardByPlayerID(const std::string& playerID, const std::string& leaderboard, int limit,
                                     OnResult<PlayerLeaderboardScores> callback) override;
  void GetGroupLeaderboard(OnResult<PlayerLeaderboardScores> callback) override;
  void UpdatePlayerStatistic(const ClanMember& member, OnAnswer<online::Nothing> onSuccess = {},
                             OnFailed onError = {}) override;

 private:
  // Null until Init, and dereferenced without a test. It points at the module that PfModule::Get
  // returns, which this class doesn't own or delete.
  IPfLeaderboards* leaderboards_ = nullptr;
};

}  // namespace game
