#pragma once

#include <optional>

#include "engine/data/DateTime.h"
#include "engine/routines/Task.h"
#include "progression/rewards/RewardDatabase.h"

// What the best of a week win. Ranks count from 1.
namespace game::WeeklyPrize {

// None beyond the last rank that is paid.
std::optional<RewardData> OfRank(int rank);

// Where the player was at the end of last week.
struct FinalRank {
  engine::DateTime endOfThisWeek;
  int rank = 0;  // 0 without points.
};
// Nothing without an answer, or once it was paid in this run.
engine::Task<std::optional<FinalRank>> FindFinalRank();
// Grants, saves and shows its prize, if it has any. There is one for each week, whichever device or server
// asks for it.
engine::Routine Pay(FinalRank won);

}  // namespace game::WeeklyPrize
