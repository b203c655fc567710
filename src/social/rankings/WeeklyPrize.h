#pragma once

#include <optional>
#include <string>
#include <vector>

#include "progression/rewards/RewardDatabase.h"

// What the best of a week win. Ranks count from 1.
namespace game::WeeklyPrize {

inline constexpr int kLastRank = 45;

// None beyond the last rank.
std::optional<RewardData> OfRank(int rank);
// Grants and saves the prize for the week with this version of the server's boards, and shows it. The player
// gets one prize for a week, the best: what was paid before counts towards it, also what they were paid as a
// guest, and only the rest is granted and shown. The series are the names of the server's; see
// PlayerLeaderboardScores.
void Pay(int version, const std::vector<std::string>& series, int rank);

}  // namespace game::WeeklyPrize
