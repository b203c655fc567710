/*
 * Changes the editor's board while keeping connected bubbles whole. Removals go through
 * RemoveWithPartners, which takes a bubble off together with the bubbles connected to it.
 * Replacing a bubble and changing rows first clear what is in the way and only then touch the
 * grid.
 */
#include "tools/editor/paint/BoardEdits.h"

#include <algorithm>

#include "BubbleShooterFramework/board/IBoard.h"
#include "BubbleShooterFramework/bubbles/BubbleCapabilities.h"
#include "engine/objects/World.h"

namespace game {

using shooter::IBoard;
using shooter::IBubble;
using shooter::VectorHex;

namespace {

// Not always its own: the editor keeps a duplicator on layer 1.
int LayerOnBoard(const IBoard& board, const IBubble& bubble) {
  return board.GetCell(bubble.Position(), bubble.Layer()) == &bubble ? bubble.Layer() : 1;
}

std::vector<IBubble*> PartnersOf(const IBubble& bubble) {
  const auto* connected = dynamic_cast<const shooter::IConnectedBubble*>(&bubble);
  return connected ? connected->GetConnectedBubbles() : std::vector<IBubble*>{};
}

void RemoveWithPartners(IBoard& board, IBubble& bubble) {
  // The partners are copied before the loop, since the bubble that names them is destroyed in it.
  std::vector<IBubble*> parts = PartnersOf(bubble);
  parts.push_back(&bubble);
  for (IBubble* part : parts) {
    // The cell is emptied first, as both the position and the layer are read from the living
    // bubble.
    board.RemoveCell(part->Position(), LayerOnBoard(board, *part));
    engine::DestroyNow(&part->GetGameObject());
  }
}

}  // namespace

void RemoveBubble(IBoard& board, VectorHex gridPosition, int layer) {
  if (IBubble* bubble = board.GetCell(gridPosition, layer)) RemoveWithPartners(board, *bubble);
}

void RemoveBubbles(IBoard& board, VectorHex gridPosition) {
  for (IBubble* bubble : board.GetCells(gridPosition)) RemoveWithPartners(board, *bubble);
}

void ReplaceOnLayer(IBoard& board, VectorHex gridPosition, IBubble& bubble) {
  RemoveBubble(board, gridPosition, bubble.Layer());
  // A duplicator lies on another layer than it is saved for, and a file has room for only one of the two.
  for (IBubble* other : board.GetCells(gridPosition))
    if (other->Layer() == bubble.Layer()) RemoveWithPartners(board, *other);
  board.SetCell(gridPosition, &bubble, bubble.Layer());
}

void InsertEmptyRows(IBoard& board, int row, int count) {
  const auto isAbove = [row](const IBubble* partner) { return partner->Position().Row() < row; };
  // Only this row needs a look: a pad is parted if it has a part here and one above. Inserting
  // before row 4 removes a pad on rows 3 and 4, but keeps one on rows 4 and 5.
  for (int col = 0; col < board.ColCount(); ++col)
    for (IBubble* bubble : board.GetCells(VectorHex::FromColumnRowCoordinates(col, row)))
      if (std::ranges::any_of(PartnersOf(*bubble), isAbove)) RemoveWithPartners(board, *bubble);
  board.InsertRows(row, count);
}

void RemoveRowsWithBubbles(IBoard& board, int row, int count) {
  // Row 4 with a count of 2 clears rows 4 and 5. Partners outside these rows go too.
  for (int each = row; each < row + count; ++each)
    for (int col = 0; col < board.ColCount(); ++col)
      RemoveBubbles(board, VectorHex::FromColumnRowCoordinates(col, each));
  board.RemoveRows(row, count);
}

}  // namespace game
