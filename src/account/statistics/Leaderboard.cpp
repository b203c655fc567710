/*
 * Serves score requests by forwarding them to the PfLeaderboards module, except for the team
 * ranking, which is worked out here. That ranking reads the members of the signed-in player's team
 * through PfClan and sorts them locally, so it depends on the loaded user data and not on
 * leaderboards_.
 */
#include "account/statistics/Leaderboard.h"

#include <algorithm>

#include "account/players/PfUserDataClass.h"
#include "account/statistics/PfLeaderboards.h"
#include "account/statistics/PlayerLeaderboardEntry.h"
#include "account/teams/PfClan.h"

namespace game {
namespace {

PlayerLeaderboardScores RankingOf(const std::vector<ClanMember>& members) {
  PlayerLeaderboardScores scores{.isSuccess = true};
  for (const ClanMember& member : members)
    scores.entries.push_back(
        {.playerID = member.playerId, .playerName = member.displayName, .score = member.playerScore});
  // A stable sort keeps members with equal scores in the order they were read. Scores 5, 9, 5
  // become 9, 5, 5 with ranks 1, 2, 3: ties don't share a rank.
  std::ranges::stable_sort(scores.entries, std::greater(), &PlayerLeaderboardEntry::score);
  for (int rank = 0; PlayerLeaderboardEntry & entry : scores.entries) entry.rank = ++rank;
  return scores;
}

}  // namespace

void Leaderboard::Init() {
  leaderboards_ = &PfModule::Get<PfLeaderboards>();
}

void Leaderboard::UpdateStatisticListByPlayerID(const std::string& playerID,
                                                const std::vector<PlayerStatistic>& statistics,
                                                OnResult<BaseResult> callback) {
  leaderboards_->UpdateStatisticList(playerID, statistics, std::move(callback));
}

void Leaderboard::GetGroupLeaderboardByPlayerID(const std::string& playerID, const std::string& leaderboard,
                                                int limit, OnResult<PlayerLeaderboardScores> callback) {
  leaderboards_->GetLeaderboardByPlayerID(playerID, leaderboard, limit, std::move(callback));
}

void Leaderboard::GetGroupLeaderboard(OnResult<PlayerLeaderboardScores> callback) {
  // This test must come before ClanData is dereferenced below. Without a team the callback runs at
  // once, before this method returns.
  if (!PfUserDataClass::HasClan()) {
    if (callback) callback({.error = "The player has no team"});
    return;
  }
  PfModule::Get<PfClan>().GetClanMembers(
      (*PfUserDataClass::ClanData)->clanId, [callback](const GetClanMembershipsResult& result) {
        // A failed read of the members is answered with a default-constructed result.
        if (callback) callback(result.IsSuccess ? RankingOf(result.Members) : PlayerLeaderboardScores());
      });
}

void Leaderboard::UpdatePlayerStatistic(const ClanMember& member, OnAnswer<online::Nothing> onSuccess,
                                        OnFailed onError) {
  leaderboards_->UpdatePlayerPlayerGroupScore(member, std::move(onSuccess), std::move(onError));
}

}  // namespace game
