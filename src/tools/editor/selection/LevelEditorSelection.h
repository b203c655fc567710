#pragma once

#include <vector>

#include "BubbleShooterFramework/board/VectorHex.h"
#include "BubbleShooterFramework/data/BubbleTypeBubbleDataPair.h"

namespace game {

// What the editor's clipboard holds: a region of cells, and the bubbles that stood in them. Turning and
// mirroring keep its shape on the lattice, and leave the result in the top left corner.
struct LevelEditorSelection {
  // Both are empty until something was copied.
  std::vector<shooter::VectorHex> SelectionPositions;
  // Their "col" and "row" count as the positions do.
  std::vector<BubbleTypeBubbleDataPair> BubbleData;

  // By a sixth of a circle.
  LevelEditorSelection Rotate(shooter::RotateDirection direction) const;
  LevelEditorSelection RotateClockwise() const { return Rotate(shooter::RotateDirection::Clockwise); }
  LevelEditorSelection RotateCounterClockwise() const {
    return Rotate(shooter::RotateDirection::CounterClockwise);
  }
  // Left for right.
  LevelEditorSelection FlipHorizontally() const;
  // Top for bottom.
  LevelEditorSelection FlipVertically() const;
  // Moved so that its smallest row and its smallest column are 0.
  LevelEditorSelection AlignToTopLeft() const;

  // A record's "col" and "row".
  static shooter::VectorHex CellOf(const BubbleTypeBubbleDataPair& bubble);
  static void SetCellOf(BubbleTypeBubbleDataPair& bubble, shooter::VectorHex cell);
};

}  // namespace game
