#pragma once

#include <optional>
#include <string>

namespace game {

// Plays these levels (see FindLevels) as they are: one game to its very end, frame by frame, and quick ones
// from the seed on. Those made by hand have many; generated ones a few, and more and more while these leave
// doubts, unless a number is given. Prints the figures of each level and of each recipe. Throws
// std::runtime_error at the end unless every level was won, none hung or logged an error, no level or recipe
// has too many useless shots, and nine in ten levels are won as often as their texts say.
void CheckLevels(const std::string& levels, const std::string& folder, std::optional<int> games,
                 int firstSeed);

}  // namespace game
