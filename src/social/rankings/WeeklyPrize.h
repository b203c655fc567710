#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/machine/DateTime.h"
#include "progression/rewards/RewardDatabase.h"

// What the best of a week win. Ranks count from 1.
namespace game::WeeklyPrize {

inline constexpr int kLastRank = 45;

// None beyond the last rank.
std::optional<RewardData> OfRank(int rank);
// Grants and saves the prize for the last week, which had this version of the board, and shows it. The player
// gets one prize for a week, the best: what was paid before counts towards it, also what they were paid as a
// guest, and only the rest is granted and shown. The present week ends with the next reset.
void Pay(int version, engine::DateTime nextReset, int rank);
// Those that the record was paid by an older version; see online::SignInRequest.
std::vector<std::string> PaidByOlder();

}  // namespace game::WeeklyPrize
