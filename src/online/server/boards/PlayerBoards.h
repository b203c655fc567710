#pragma once

#include "online/backend/BoardCalls.h"
#include "online/backend/service/PlayerCall.h"

// The calls on players' statistics and their leaderboards, with who may make them.
namespace online::playerboards {

StatisticList GetStatistics(PlayerCall& call, const KeyList& request);
Nothing UpdateStatistics(PlayerCall& call, const StatisticList& request);
// The caller's own; and "MemberGroupScore" of the owner of the caller's team, to which the team's new points
// are sent.
engine::Json UpdateStatisticsOfPlayer(PlayerCall& call, const engine::Json& parameter);

LeaderboardAnswer GetPage(PlayerCall& call, const LeaderboardRequest& request);
LeaderboardAnswer GetAroundPlayer(PlayerCall& call, const AroundPlayerRequest& request);
LeaderboardAnswer GetFriends(PlayerCall& call, const LeaderboardRequest& request);
StatisticVersions GetVersions(PlayerCall& call, const StatisticName& request);

}  // namespace online::playerboards
