#pragma once

#include <string>

namespace game {

// Plays these levels (see FindLevels) as they are: one game to its very end, frame by frame, and so many
// quick ones from the seed on. Prints what stands out and the figures. Throws std::runtime_error at the end
// unless every level was won, none hung or logged an error, and nine in ten lie within 15 points of their
// target.
void CheckLevels(const std::string& levels, const std::string& folder, int games, int firstSeed);

}  // namespace game
