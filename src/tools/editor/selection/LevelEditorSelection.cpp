/*
 * Turns, mirrors and shifts a copied region by running one cell map over its positions and its
 * bubble records. Mapped works on a copy, so an operation returns a new selection and leaves its
 * source as it was. Rotate and the flips map about the origin, which can give negative cells, and
 * then let AlignToTopLeft bring the result back to the corner.
 */
#include "tools/editor/selection/LevelEditorSelection.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "rules/bubbles/LillyPadBubble.h"

namespace game {

using shooter::VectorHex;

namespace {

// Throws if the value is missing or no integer, so turning, flipping or moving a selection with
// such a record throws too.
int Coordinate(const BubbleTypeBubbleDataPair& bubble, const char* key) {
  const shooter::SaveValue* value = bubble.bubbleData.Find(key);
  if (!value || !value->IsInt())
    throw std::invalid_argument(std::string("A copied bubble has no whole number \"") + key + "\"");
  return value->As<int>();
}

// Half a pad goes on pointing at the other, wherever the two cells go.
template <class Map>
void TurnPad(BubbleTypeBubbleDataPair& bubble, Map map) {
  const shooter::SaveValue* saved = bubble.bubbleData.Find(LillyPadHalf::lillyPadOrientationKey);
  if (!saved) return;
  const VectorHex own = LevelEditorSelection::CellOf(bubble);
  // The other half's cell is worked out before the move. The loop then looks for the orientation
  // that leads from the mapped own cell to the mapped other one. After a left-right flip, a half
  // that pointed right points left; after a plain shift it points as before.
  const VectorHex other = LillyPadHalf::GetConnectedPosition(own, saved->As<LillyPadOrientation>());
  using enum LillyPadOrientation;
  for (LillyPadOrientation orientation : {upRight, right, downRight, downLeft, left, upLeft})
    if (LillyPadHalf::GetConnectedPosition(map(own), orientation) == map(other))
      bubble.bubbleData.Set(LillyPadHalf::lillyPadOrientationKey, orientation);
}

template <class Map>
LevelEditorSelection Mapped(LevelEditorSelection selection, Map map) {
  for (VectorHex& position : selection.SelectionPositions) position = map(position);
  for (BubbleTypeBubbleDataPair& bubble : selection.BubbleData) {
    // Must come before SetCellOf, because TurnPad reads the old cell from the record.
    TurnPad(bubble, map);
    LevelEditorSelection::SetCellOf(bubble, map(LevelEditorSelection::CellOf(bubble)));
  }
  return selection;
}

// The smallest column or row of its positions and bubbles.
int Smallest(const LevelEditorSelection& selection, int (VectorHex::*coordinate)() const) {
  // Stays at the largest int if there is nothing to compare, which is why AlignToTopLeft returns
  // early for an empty selection.
  int smallest = std::numeric_limits<int>::max();
  for (VectorHex position : selection.SelectionPositions)
    smallest = std::min(smallest, (position.*coordinate)());
  for (const BubbleTypeBubbleDataPair& bubble : selection.BubbleData)
    smallest = std::min(smallest, (LevelEditorSelection::CellOf(bubble).*coordinate)());
  return smallest;
}

LevelEditorSelection Moved(const LevelEditorSelection& selection, VectorHex step) {
  return Mapped(selection, [step](VectorHex cell) { return cell + step; });
}

}  // namespace

VectorHex LevelEditorSelection::CellOf(const BubbleTypeBubbleDataPair& bubble) {
  return VectorHex::FromColumnRowCoordinates(Coordinate(bubble, "col"), Coordinate(bubble, "row"));
}

void LevelEditorSelection::SetCellOf(BubbleTypeBubbleDataPair& bubble, VectorHex cell) {
  bubble.bubbleData.Set("col", cell.Col());
  bubble.bubbleData.Set("row", cell.Row());
}

LevelEditorSelection LevelEditorSelection::Rotate(shooter::RotateDirection direction) const {
  auto turn = [direction](VectorHex cell) { return cell.RotateAround(VectorHex::Zero, direction, 1); };
  return Mapped(*this, turn).AlignToTopLeft();
}

LevelEditorSelection LevelEditorSelection::FlipHorizontally() const {
  auto mirror = [](VectorHex cell) { return VectorHex::FromAxialCoordinates(cell.Y(), cell.Z()); };
  return Mapped(*this, mirror).AlignToTopLeft();
}

LevelEditorSelection LevelEditorSelection::FlipVertically() const {
  // The left-right mirror with both signs reversed, which adds half a turn and so swaps top and
  // bottom.
  auto mirror = [](VectorHex cell) { return VectorHex::FromAxialCoordinates(-cell.Y(), -cell.Z()); };
  return Mapped(*this, mirror).AlignToTopLeft();
}

LevelEditorSelection LevelEditorSelection::AlignToTopLeft() const {
  if (SelectionPositions.empty() && BubbleData.empty()) return *this;
  // Rows first: moving by an odd number of them changes which cells are leftmost.
  const LevelEditorSelection atTop = Moved(*this, Smallest(*this, &VectorHex::Row) * VectorHex::UpLeft);
  // Moving left keeps the rows, so the top row stays 0. A smallest column of -2 gives two steps of
  // Left reversed, that is, two to the right.
  return Moved(atTop, Smallest(atTop, &VectorHex::Col) * VectorHex::Left);
}

}  // namespace game
