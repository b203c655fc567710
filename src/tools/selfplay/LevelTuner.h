#pragma once

#include <optional>
#include <string>

namespace game {

// Sets the shots and the win rate in the texts of these levels (see FindLevels), and prints them. A generated
// level that is named by its number gets the variant, length, colours and super that suit it, and is
// left alone once it has them, unless it has too many useless shots or weak supers. Plays GamesFor each,
// unless a number is given. Throws std::runtime_error at the end if a level has failed or misses its
// difficulty.
void TuneLevels(const std::string& levels, const std::string& folder, std::optional<int> games = {});

}  // namespace game
