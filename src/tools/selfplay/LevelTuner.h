#pragma once

#include <string>

namespace game {

// So many games, with the seeds from 1 on, make a level's target win rate.
inline constexpr int kTuningGames = 40;

// Sets the shots and the win rate in the texts of these levels (see FindLevels), and prints them. A generated
// level that is named by its number gets the variant and length that suit its difficulty, and is left alone
// once it has them. Throws std::runtime_error at the end if a level has failed or misses its difficulty.
void TuneLevels(const std::string& levels, const std::string& folder);

}  // namespace game
