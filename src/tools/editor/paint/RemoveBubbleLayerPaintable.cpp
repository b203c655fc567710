/*
 * Strips the clicked cell in two steps: a coloured layer bubble at layer 0 is swapped for a plain
 * one, then the bubbles at layer 1 and above are removed. MakePlain hands the old bubble's save
 * data to its replacement.
 */
#include "tools/editor/paint/RemoveBubbleLayerPaintable.h"

#include "BubbleShooterFramework/board/IBoard.h"
#include "BubbleShooterFramework/bubbles/ColoredBubbleBase.h"
#include "foundation/logging/LogIt.h"
#include "tools/editor/LevelEditor.h"
#include "tools/editor/paint/BoardEdits.h"

namespace game {

using shooter::ColoredBubbleBase;

ENGINE_COMPONENT(RemoveBubbleLayerPaintable);

void RemoveBubbleLayerPaintable::OnClick(LevelEditor& levelEditor, shooter::VectorHex gridPosition) {
  shooter::IBoard& board = levelEditor.Board();
  const auto* colored = dynamic_cast<ColoredBubbleBase*>(board.GetCell(gridPosition, 0));
  if (colored && colored->IsLayer()) MakePlain(levelEditor, *colored);
  // The cell is read again after the swap. Overlays go even if MakePlain logged an error and left
  // the base bubble alone.
  for (const shooter::IBubble* bubble : board.GetCells(gridPosition))
    if (bubble->Layer() >= 1) RemoveBubble(board, gridPosition, bubble->Layer());
}

void RemoveBubbleLayerPaintable::MakePlain(LevelEditor& levelEditor, const ColoredBubbleBase& bubble) {
  auto* plain = GetBubbleAs<ColoredBubbleBase>(levelEditor);
  if (!plain) return LogIt::Error(this, "Cannot add a null newColoredBubble to the board.");
  plain->Load(bubble.GetSaveData());
  plain->TakePlaceholder(levelEditor.Randomizers());
  // The old bubble still supplies the position here, so it must not be removed before this call.
  SetCell(levelEditor.Board(), bubble.Position(), *plain);
}

}  // namespace game
