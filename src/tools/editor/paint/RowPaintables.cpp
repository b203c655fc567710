/*
 * Inserts or removes two rows at the clicked row and places a preview there while the pointer
 * stays. ActsOn decides both whether the preview shows and whether OnClick changes the board, so
 * the two agree.
 */
#include "tools/editor/paint/RowPaintables.h"

#include "engine/objects/GameObject.h"
#include "tools/editor/LevelEditor.h"

namespace game {

using shooter::IBoard;
using shooter::VectorHex;

ENGINE_COMPONENT(PlusTwoBubblesPaintable);
ENGINE_COMPONENT(MinusTwoBubblesPaintable);

void RowsPaintable::OnHoverStay(LevelEditor& levelEditor, VectorHex gridPosition) {
  const IBoard& board = levelEditor.Board();
  engine::GameObject* preview = Preview();
  if (!preview || !ActsOn(board, gridPosition.Row())) return HidePreview();
  const engine::Vec3 corner = board.BubbleContainer().transform.Position();
  // Half the board's width: 10 columns of radius 0.5 give 5, the middle of ten cells that are 1
  // wide.
  const float x = board.CellRadius() * static_cast<float>(board.ColCount());
  // The factor is 0.5 for insertion, half a row above the clicked one, and -0.5 for removal,
  // midway between the two rows that would go.
  const float y =
      board.GetLocalPosition(gridPosition).y + PreviewRowsAbove() * board.VerticalDistanceBetweenBubbles();
  preview->transform.SetPosition(engine::Vec3{corner.x + x, corner.y + y, 0});
  preview->SetActive(true);
}

void RowsPaintable::OnHoverExit(LevelEditor& levelEditor) {
  BasePaintable::OnHoverExit(levelEditor);
  HidePreview();
}

bool PlusTwoBubblesPaintable::ActsOn(const IBoard& board, int row) const {
  return row < board.RowCount();
}

void PlusTwoBubblesPaintable::OnClick(LevelEditor& levelEditor, VectorHex gridPosition) {
  IBoard& board = levelEditor.Board();
  if (ActsOn(board, gridPosition.Row())) InsertEmptyRows(board, gridPosition.Row(), kRows);
}

bool MinusTwoBubblesPaintable::ActsOn(const IBoard& board, int row) const {
  // With 10 rows, row 8 passes because 8 + 2 is 10, while row 9 has no next row and fails. A board
  // of 2 rows is refused, as both would go.
  return row >= 0 && row + kRows <= board.RowCount() && board.RowCount() > kRows;
}

void MinusTwoBubblesPaintable::OnClick(LevelEditor& levelEditor, VectorHex gridPosition) {
  IBoard& board = levelEditor.Board();
  if (ActsOn(board, gridPosition.Row())) RemoveRowsWithBubbles(board, gridPosition.Row(), kRows);
}

}  // namespace game
