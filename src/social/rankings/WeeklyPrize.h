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
// Grants and saves the prize for the week with this version of the board, and then shows it. Nothing happens
// for a week that this device has paid to the signed-in player already.
void Pay(int version, int rank);
// All that the record has been paid; see online::SignInRequest.
std::vector<std::string> Paid();

}  // namespace game::WeeklyPrize
