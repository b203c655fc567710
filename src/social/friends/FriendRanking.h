#pragma once

#include <vector>

#include "engine/routines/Task.h"
#include "social/providers/PlayerLeaderboardEntry.h"

namespace game::FriendRanking {

// The player among the accepted friends, by level. Empty without friends, and when they can't be read.
engine::Task<std::vector<PlayerLeaderboardEntry>> Read();

}  // namespace game::FriendRanking
