#pragma once

#include "BubbleShooterFramework/data/BubbleTypeBubbleDataPair.h"
#include "tools/editor/ILevelEditor.h"

namespace game {

// Puts a copy of a recorded bubble on a board, the editor's or a preview, bound to the editor's randomizers.
// The cell must be a valid one.
void PlaceRecordedBubble(const ILevelEditor& editor, shooter::IBoard& board,
                         const BubbleTypeBubbleDataPair& record, shooter::VectorHex cell);

}  // namespace game
