/*
 * Turns reads and writes of statistics into calls to the back-end and passes the two callbacks on
 * to it. Writing for a player named by id goes through a function that runs there, while the
 * signed-in player's own values have direct calls.
 */
#include "account/statistics/FabLeaderboard.h"

#include "online/backend/client/Backend.h"

namespace game {

using engine::Json;
using namespace online;

namespace {

// What isn't set stays out: most writes are a name and a value.
Json Sent(const PlayerStatistic& statistic) {
  Json sent = engine::ToJson(statistic);
  if (!statistic.Version) sent.Remove("Version");
  // Goes by whether it is set, not by its value: an Earned of 0 stays in, as StatisticsOutbox
  // sends it to enter a board without points.
  if (!statistic.Earned) sent.Remove("Earned");
  if (statistic.Receipt.empty()) sent.Remove("Receipt");
  return sent;
}

}  // namespace

void FabLeaderboard::UpdateStatisticListByPlayerID(const std::string& playerId,
                                                   const std::vector<PlayerStatistic>& statistics,
                                                   OnAnswer<FunctionAnswer> onUpdate, OnFailed onFailed) {
  Json list = Json::MakeArray();
  for (const PlayerStatistic& statistic : statistics) list.Add(Sent(statistic));
  // The list travels as JSON text inside the arguments, not as a nested array, so the function
  // gets a string for "Statistics".
  Backend::Instance().Call(calls::kRunFunction,
                           {functions::kUpdateStatisticsOfPlayer,
                            Json::MakeObject({{"PlayerID", playerId}, {"Statistics", list.Write()}})},
                           std::move(onUpdate), std::move(onFailed));
}

void FabLeaderboard::UpdateStatisticList(const std::vector<PlayerStatistic>& statistics,
                                         OnAnswer<Nothing> onUpdate, OnFailed onFailed) {
  StatisticList list;
  // Just name and value go this way. Earned, Receipt and Version are dropped, so points under a
  // receipt need the call by player id.
  for (const PlayerStatistic& statistic : statistics)
    list.statistics.push_back({statistic.StatisticName, statistic.StatisticValue});
  Backend::Instance().Call(calls::kUpdateStatistics, list, std::move(onUpdate), std::move(onFailed));
}

void FabLeaderboard::GetPlayerStatistic(const std::string& playerId, const std::string& statisticName,
                                        OnAnswer<LeaderboardAnswer> onGet, OnFailed onFailed) {
  // One row of the board around a player is that player's own. The profile view asks for the
  // player's statistics along with it.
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
