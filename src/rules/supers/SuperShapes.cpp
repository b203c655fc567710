/*
 * Works out the cells of area shots by grid arithmetic alone, without asking the board. Row
 * numbers fall towards the top, hence the subtractions.
 */
#include "rules/supers/SuperShapes.h"

namespace game {

using shooter::VectorHex;

StruckCells CellsAround(VectorHex landing, int range) {
  StruckCells cells;
  for (VectorHex cell : landing.GetInRange(range))
    if (cell != landing) cells.push_back({cell, landing.Row() - cell.Row()});
  return cells;
}

StruckCells CellsAbove(VectorHex landing, int rows, bool isWide) {
  StruckCells cells;
  for (int row = 1; row <= rows; ++row) {
    auto add = [&](int aside) {
      cells.push_back({VectorHex::FromColumnRowCoordinates(landing.Col() + aside, landing.Row() - row), row});
    };
    const bool isShifted = row % 2 == 1;
    // Every other hex row is shifted by half a cell, so an odd step up has two middle cells. From
    // column 4, row 5, the cells in row 4 are columns 5 and 4; from row 6, those in row 5 are 3
    // and 4.
    if (isShifted) add(landing.Row() % 2 == 1 ? 1 : -1);
    if (!isShifted && isWide) add(-1);
    add(0);
    if (!isShifted && isWide) add(1);
  }
  return cells;
}

StruckCells CellsOfVee(VectorHex landing, int rows) {
  StruckCells cells;
  for (int row = 1; row <= rows; ++row) {
    // The arms part by one cell a row: in row 4, three cells between them stay untouched.
    const VectorHex left = landing + row * VectorHex::UpLeft, right = landing + row * VectorHex::UpRight;
    for (VectorHex cell : {left + VectorHex::Left, left, right, right + VectorHex::Right})
      cells.push_back({cell, row});
  }
  return cells;
}

}  // namespace game
