/*
 * Joins panels into one board from the top down and answers whether a board hangs together. Stack
 * puts each panel below what it has so far, and again with a rail between them if the result
 * doesn't hang. Below does the joining and renumbers zones, so that no two panels share one.
 */
#include "tools/generator/Stacking.h"

#include <algorithm>
#include <cmath>

#include "tools/generator/recipes/Strokes.h"

namespace game::generator {
namespace {

int LowestZone(const Sketch& sketch) {
  int zone = 0;
  for (Place place : sketch.Places()) zone = std::min(zone, sketch[place].zone);
  return zone;
}

Sketch Below(const Sketch& upper, const Sketch& lower) {
  Sketch both(upper.Rows() + lower.Rows());
  for (Place place : upper.Places()) both[place] = upper[place];
  // Empty cells count too, and zones may be negative: if 4 is free above and the lower zones are
  // -1 to 3, they become 4 to 8.
  const int shift = FreeZone(upper) - LowestZone(lower);
  for (Place place : lower.Places()) {
    // The upper part needs an even number of rows. Otherwise a row of eleven would land in a row
    // of ten.
    Cell& cell = both[Sketch::At(place.Col(), upper.Rows() + place.Row())] = lower[place];
    cell.zone += shift;
  }
  return both;
}

// How far from the middle the row's bubbles go.
float ReachOf(const Sketch& sketch, int row) {
  float reach = 0;
  for (int column = 0; column < Sketch::Columns(row); ++column)
    if (const Place place = Sketch::At(column, row); sketch.IsFilled(place))
      reach = std::max(reach, std::abs(Sketch::X(place)));
  return reach;
}

// Hangers under the upper panel, and a bar from them to the ends of the lower one. The bar has three pieces,
// so that one shot seldom brings it down.
Sketch RailBetween(const Sketch& upper, const Sketch& lower) {
  const int last = upper.Rows() - 1;
  // The bar's row is shifted by half a bubble against the lower panel's first row, so ends at 3
  // need a bar to 3.5.
  const float reach = std::max(ReachOf(upper, last), ReachOf(lower, 0) + 0.5f);
  Sketch rail(2);
  Paint(rail, [&](Place place) {
    const float x = std::abs(Sketch::X(place));
    const int piece = x > 2 ? 1 : 0;
    if (place.Row() == 1) return x <= reach ? Ink{piece} : kEraser;
    // The row above is odd, so these are the two cells of it that this one touches.
    const bool isHeld =
        upper.IsFilled(Sketch::At(place.Col() - 1, last)) || upper.IsFilled(Sketch::At(place.Col(), last));
    return isHeld ? Ink{piece, Role::link} : kEraser;
  });
  return rail;
}

int CountFilled(const Sketch& sketch) {
  return static_cast<int>(
      std::ranges::count_if(sketch.Places(), [&](Place place) { return sketch.IsFilled(place); }));
}

}  // namespace

Sketch Stack(std::span<const Sketch> panels) {
  Sketch board(0);
  for (const Sketch& panel : panels) {
    Sketch joined = Below(board, panel);
    if (board.Rows() > 0 && !Hangs(joined)) joined = Below(Below(board, RailBetween(board, panel)), panel);
    board = std::move(joined);
  }
  return board;
}

int FreeZone(const Sketch& sketch) {
  int zone = 0;
  for (Place place : sketch.Places()) zone = std::max(zone, sketch[place].zone + 1);
  return zone;
}

bool Hangs(const Sketch& sketch) {
  // Works on a copy, as DropLoose changes the sketch it is given.
  Sketch held = sketch;
  DropLoose(held);
  return CountFilled(held) == CountFilled(sketch);
}

}  // namespace game::generator
