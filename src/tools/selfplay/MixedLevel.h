#pragma once

#include <string>

namespace game {

// The text of a level that nobody would design: all kinds of bubbles at random, to see what they do to one
// another. Seeds in a row go through every mode with every super.
std::string MixedLevelText(int seed);

// A level to be won by popping, of any height, in which every third bubble is a special one.
std::string TallMixedLevelText(int rows);

}  // namespace game
