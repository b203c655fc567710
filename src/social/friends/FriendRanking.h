#pragma once

#include <optional>
#include <vector>

#include "account/statistics/PlayerLeaderboardEntry.h"
#include "engine/routines/Task.h"

namespace game::FriendRanking {

// For whoever reads anything of friends: until the player is signed in and the configuration is there, which
// takes a while on a slow network. At once without one.
engine::Task<> AwaitServer();

// The player among the accepted friends, by level. Empty without friends; nothing when they can't be read.
engine::Task<std::optional<std::vector<PlayerLeaderboardEntry>>> Read();

}  // namespace game::FriendRanking
