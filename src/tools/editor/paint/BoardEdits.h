#pragma once

#include "BubbleShooterFramework/board/VectorHex.h"

namespace shooter {
class IBoard;
class IBubble;
}  // namespace shooter

namespace game {

// How the level editor takes bubbles off its board. Each destroys what it removes, at once, and none leaves
// half a pad behind. Cells that are empty or outside the grid are left alone.

void RemoveBubble(shooter::IBoard& board, shooter::VectorHex gridPosition, int layer);
// Every layer of the cell.
void RemoveBubbles(shooter::IBoard& board, shooter::VectorHex gridPosition);
// Puts it on its own layer, in place of what is there.
void ReplaceOnLayer(shooter::IBoard& board, shooter::VectorHex gridPosition, shooter::IBubble& bubble);

// Before that row. A pad that the new rows would part is removed.
void InsertEmptyRows(shooter::IBoard& board, int row, int count);
// The board must have all of them.
void RemoveRowsWithBubbles(shooter::IBoard& board, int row, int count);

}  // namespace game
