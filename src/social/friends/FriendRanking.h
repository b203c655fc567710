#pragma once

#include <optional>
#include <vector>

#include "engine/routines/Task.h"
#include "social/providers/PlayerLeaderboardEntry.h"

namespace game::FriendRanking {

// The player among the accepted friends, by level. Empty without friends; nothing when they can't be read.
engine::Task<std::optional<std::vector<PlayerLeaderboardEntry>>> Read();

}  // namespace game::FriendRanking
