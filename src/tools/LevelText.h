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
//   winRate: 55                            // In percent.
//   super: North, red, 20                  // Its type, its colour and the pops that fill it.
//   queue: r g . b                         // The first shots; the game chooses for a dot and after the last.
//   weights: red 1, green 1, blue 2        // How often it chooses a colour; 1 for all if left out.
//   random r1: once, red 1, green 1        // Or "each". Left out: each, and blue, red, green and yellow
//   alike.
//
//   G = r + GhostBubble GhostVis           // What stands in a cell that is marked G, from the bottom up.
//   D = DoubleColorBubble LeftColor=red RightColor=blue
//
//   board:
//   r r r G G r r b b b b
//    . . 1 1 D D 1 1 . .
//
// Without an entry, the first letter of a colour is a bubble of that colour, 1 to 9 are bubbles that draw
// theirs from r1 to r9, and a dot is no bubble. Odd rows are shifted by one blank, as on the screen. Bubbles
// and their values have the names that they have in the code; a kind without a name is "#" and its number.
// Further settings:
//
//   freezeBalls: 6
//   attack: health 80, cover 20, red 2, stone 1, attacks 3      // Each line one more; "off" keeps one for
//   later. stars: 1000, 2000, 3000 location: villageLocation version: "anything, in quotes where it needs
//   them" rows: 12                               // Unless the board has that many. at 11 0: r + CoverBubble
//   // A bubble outside of the usual board, by column and row.

// Null if anything is wrong; each problem names its line.
std::shared_ptr<FlatLevelData> ReadLevelText(std::string_view text, std::vector<std::string>& problems);
std::string WriteLevelText(const FlatLevelData& level);

// Makes text of a level file (".bytes") and a level file of anything else. What is wrong goes to the
// problems; then nothing is written.
bool ConvertLevel(const std::string& from, const std::string& to, std::vector<std::string>& problems);

}  // namespace game
