#pragma once

#include <vector>

#include "BubbleShooterFramework/board/VectorHex.h"

// The cells that a shot with an area takes around the cell it lands in, which is never among them. Supers and
// their previews both ask here, so that what is marked is what pops. Some may lie off the board.
namespace game {

struct StruckCell {
  shooter::VectorHex cell;
  int row;  // How many rows above the landing, for what pops row after row.
};
using StruckCells = std::vector<StruckCell>;

StruckCells CellsAround(shooter::VectorHex landing, int range);
// Straight up: two cells of each shifted row, and of the others one or, if it is wide, three.
StruckCells CellsAbove(shooter::VectorHex landing, int rows, bool isWide);
// Two arms, each two cells thick.
StruckCells CellsOfVee(shooter::VectorHex landing, int rows);

}  // namespace game
