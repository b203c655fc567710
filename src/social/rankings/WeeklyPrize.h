#pragma once

#include <optional>

#include "engine/data/DateTime.h"
#include "progression/rewards/RewardDatabase.h"

// What the best of a week win. Ranks count from 1.
namespace game::WeeklyPrize {

inline constexpr int kLastRank = 45;

// None beyond the last rank.
std::optional<RewardData> OfRank(int rank);
// Grants, saves and shows the prize of the week before the one that ends at that moment. There is one for
// each week, whichever device or server asks for it.
void Pay(engine::DateTime endOfNextWeek, int rank);

}  // namespace game::WeeklyPrize
