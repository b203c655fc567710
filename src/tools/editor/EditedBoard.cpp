/*
 * Makes a bubble from a recorded type and its data, hands the editor's randomizers to a coloured
 * one, and puts it on the layer that it names itself.
 */
#include "tools/editor/EditedBoard.h"

#include "BubbleShooterFramework/bubbles/BubbleFactory.h"
#include "BubbleShooterFramework/bubbles/ColoredBubbleBase.h"

namespace game {

void PlaceRecordedBubble(const ILevelEditor& editor, shooter::IBoard& board,
                         const BubbleTypeBubbleDataPair& record, shooter::VectorHex cell) {
  shooter::IBubble* bubble =
      MakeBubble(editor.BubbleDatabase(), record.bubbleType, record.bubbleData, &board);
  // A record that yields no bubble leaves the cell as it was.
  if (!bubble) return;
  if (auto* colored = dynamic_cast<shooter::ColoredBubbleBase*>(bubble))
    colored->TakePlaceholder(editor.Randomizers());
  board.SetCell(cell, bubble, bubble->Layer());
}

}  // namespace game
