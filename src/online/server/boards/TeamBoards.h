#pragma once

#include "online/backend/BoardCalls.h"
#include "online/backend/service/PlayerCall.h"

// The calls on teams' statistics and leaderboards, with who may make them. The metadata that they are sent is
// not taken: a team is always shown with the logo of its record.
namespace online::teamboards {

EntityStatisticsAnswer GetStatistics(PlayerCall& call, const EntityRequest& request);
EntitiesStatisticsAnswer GetStatisticsOfSeveral(PlayerCall& call, const EntitiesRequest& request);
// For members, and their own team.
engine::Json UpdateStatistics(PlayerCall& call, const engine::Json& parameter);

EntityLeaderboardAnswer GetPage(PlayerCall& call, const EntityLeaderboardRequest& request);
EntityLeaderboardAnswer GetEntries(PlayerCall& call, const EntityListRequest& request);
EntityLeaderboardAnswer GetAroundTeam(PlayerCall& call, const AroundEntityRequest& request);
EntityLeaderboardAnswer GetFriends(PlayerCall& call, const AroundEntityRequest& request);
// Both for the owner, and the own team. With its next change the statistic takes the entry's place again.
engine::Json UpdateEntries(PlayerCall& call, const engine::Json& parameter);
Nothing DeleteEntries(PlayerCall& call, const EntityListRequest& request);

}  // namespace online::teamboards
