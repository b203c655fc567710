/*
 * Turns requests about player statistics into backend calls and passes the caller's callbacks on
 * to them. It keeps no state of its own here: writing goes through a server function for a player
 * named by id, or through the plain statistics call, and reading returns either a leaderboard
 * entry or a list of values.
 */
#include "social/statistics/FabLeaderboard.h"

#include "online/backend/client/Backend.h"

namespace game {

using engine::Json;
using namespace online;

void FabLeaderboard::UpdateStatisticListByPlayerID(const std::string& playerId,
                                                   const std::vector<PlayerStatistic>& statistics,
                                                   OnAnswer<FunctionAnswer> onUpdate, OnFailed onFailed) {
  Json list = engine::ToJson(statistics);
  // A version that isn't set would be written as null, so the key is taken out of the object
  // instead.
  for (Json& statistic : list.Elements())
    if (statistic["Version"].IsNull()) statistic.Remove("Version");
  // The statistics travel as text: the list is written to a JSON string and becomes the value of
  // "Statistics", not a nested array.
  Backend::Instance().Call(calls::kRunFunction,
                           {functions::kUpdateStatisticsOfPlayer,
                            Json::MakeObject({{"PlayerID", playerId}, {"Statistics", list.Write()}})},
                           std::move(onUpdate), std::move(onFailed));
}

void FabLeaderboard::UpdateStatisticList(const std::vector<PlayerStatistic>& statistics,
                                         OnAnswer<Nothing> onUpdate, OnFailed onFailed) {
  StatisticList list;
  // Copies name and value only; a Version set by the caller is not sent on this path.
  for (const PlayerStatistic& statistic : statistics)
    list.statistics.push_back({statistic.StatisticName, statistic.StatisticValue});
  Backend::Instance().Call(calls::kUpdateStatistics, list, std::move(onUpdate), std::move(onFailed));
}

// Asks for the board around the player with a count of 1, which narrows the answer to a single
// row. The profile view also requests the player's statistics.
void FabLeaderboard::GetPlayerStatistic(const std::string& playerId, const std::string& statisticName,
                                        OnAnswer<LeaderboardAnswer> onGet, OnFailed onFailed) {
  Backend::Instance().Call(calls::kGetLeaderboardAroundPlayer,
                           {.statistic = statisticName,
                            .playerId = playerId,
                            .count = 1,
                            .profile = ProfileView{.statistics = true}},
                           std::move(onGet), std::move(onFailed));
}

void FabLeaderboard::GetPlayerStatisticList(const std::vector<std::string>& statistics,
                                            OnAnswer<StatisticList> onGet, OnFailed onFailed) {
  Backend::Instance().Call(calls::kGetStatistics, {statistics}, std::move(onGet), std::move(onFailed));
}

}  // namespace game
