#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace game {

// The text of a level that nobody would design: all kinds of bubbles at random, to see what they do to one
// another. Seeds in a row go through every mode with every super.
std::string MixedLevelText(int seed);

// What may stand in any cell, as a level's text has it: every kind of bubble but shots, goals and those that
// take more than a cell.
const std::vector<std::string_view>& LooseBubbles();

// A level to be won by popping, of any height, in which every third bubble is a special one.
std::string TallMixedLevelText(int rows);

}  // namespace game
