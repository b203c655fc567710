#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace game {

struct FlatLevelData;

// Levels as a designer writes and reviews them:
//
//   // The first ghosts. Whatever follows two slashes is a note.
//   mode: PopBubbles
//   shots: 32
//   winRate: 55                        // In percent.
//   super: North, red, 20              // Its type, its colour and the pops that fill it.
//   queue: r g . b                     // The first shots. The game chooses for a dot.
//   weights: red 1, green 1, blue 2    // How often it chooses a colour.
//   random r1: once, red 1, green 1    // Or "each".
//
//   G = r + GhostBubble GhostVis       // What stands in a cell marked G, from the bottom up.
//   D = DoubleColorBubble LeftColor=red RightColor=blue
//
//   board:
//   r r r G G r r b b b b
//    . . 1 1 D D 1 1 . .
//
// Some symbols need no entry: the first letter of a colour is a bubble of that colour (yellow looks orange,
// and teal yellow), 1 to 9 are bubbles that draw theirs from r1 to r9, and a dot is no bubble. Odd rows are
// shifted by one blank, as on the screen. Bubbles and their values have the names that they have in the
// code; a kind without a name is "#" and its number. Without weights, all colours are alike; a randomizer
// that isn't mentioned draws blue, red, green and yellow alike, for each bubble anew. Further settings, all
// before the board:
//
//   freezeBalls: 6
//   attack: health 80, cover 20, red 2, attacks 3    // A line for each; "off" keeps one for later.
//   stars: 1000, 2000, 3000
//   location: villageLocation
//   version: "any text, in quotes where it needs them"
//   rows: 12                           // Unless the board has that many.
//   at 11 0: r + CoverBubble           // Bubbles outside of the usual board, by column and row.

// Null if anything is wrong; each problem names its line.
std::shared_ptr<FlatLevelData> ReadLevelText(std::string_view text, std::vector<std::string>& problems);
std::string WriteLevelText(const FlatLevelData& level);

// Makes text of a level file (".bytes") and a level file of anything else; of all files in a folder, for
// another folder. What is wrong goes to the problems; then nothing is written.
bool ConvertLevel(const std::string& from, const std::string& to, std::vector<std::string>& problems);

}  // namespace game
