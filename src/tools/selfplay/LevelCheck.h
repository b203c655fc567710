#pragma once

#include <optional>
#include <string>

namespace game {

// Plays these levels (see FindLevels) as they are: one game to its very end, frame by frame, and many quick
// ones from the seed on, GamesFor each unless a number is given. Prints their figures as a table. Throws
// std::runtime_error at the end unless every level was won, none hung or logged an error, none has too many
// useless shots, and nine in ten are won as often as their texts say.
void CheckLevels(const std::string& levels, const std::string& folder, std::optional<int> games,
                 int firstSeed);

}  // namespace game
