/*
 * Declares the state behind the editor's screen and offers it through two interfaces, one for the
 * tools panel and one for the board view. Both lead to the same object, so what is set through one
 * is seen through the other. The corners and the clipboard are fields, while the choices for
 * pasting empty space and for row numbers are read from the preferences each time.
 */
#pragma once

#include <vector>

#include "BubbleShooterFramework/board/Board.h"
#include "tools/editor/ILevelEditorBoardViewModel.h"
#include "tools/editor/IRightToolsPanelViewModel.h"
#include "tools/editor/selection/LevelEditorSelection.h"

namespace game {

// Only a reference is held here, so the declaration is enough; code that calls the editor needs
// its full header.
class VuvavedLevelEditor;

// The one view-model of the level editor's screen: the selection tool, its rectangle and the clipboard, and
// the commands that work on a region of the board.
class LevelEditorViewModel : public BaseViewModel,
                             public IRightToolsPanelViewModel,
                             public ILevelEditorBoardViewModel {
 public:
  static constexpr const char* PasteNegativeSpaceKey = "EditorNegSpacePaste";
  // Taken from the board, so that the two can't end up with different keys for one setting.
  static constexpr const char* ShowRowNumberKey = shooter::Board::ShowRowNumberKey;

  // The editor outlives it, and need not have its board yet.
  explicit LevelEditorViewModel(VuvavedLevelEditor& levelEditor) : levelEditor_(levelEditor) {}

  ILevelEditor& GetLevelEditor() const override;

  bool SelectionToolActive() const override { return _mSelectionToolActive; }
  void SetSelectionToolActive(bool value);
  void ToggleSelectionTool() override { SetSelectionToolActive(!_mSelectionToolActive); }
  bool PasteNegativeSpace() const override;
  void SetPasteNegativeSpace(bool shouldPasteNegativeSpace) override;
  bool RowNumbersActive() const override;
  void SetRowNumbersActive(bool rowNumbersActive) override;

  std::optional<engine::Vec2> SelectionStartWorldPosition() const override {
    return _mSelectionStartWorldPosition;
  }
  void SetSelectionStartWorldPosition(std::optional<engine::Vec2> value) override;
  std::optional<engine::Vec2> SelectionLastWorldPosition() const override {
    return _mSelectionLastWorldPosition;
  }
  void SetSelectionLastWorldPosition(std::optional<engine::Vec2> value) override;
  engine::Vec3 CurrentMouseWorldPosition() const override { return _mCurrentMouseWorldPosition; }
  void SetCurrentMouseWorldPosition(engine::Vec3 value) override;
  bool IsInsideSelection(engine::Vec2 worldPosition) const;

  void CopySelection() override;
  void CutSelection() override;
  void PasteSelection() override;
  const LevelEditorSelection& Clipboard() const override { return _mClipboard; }

  void RotateSelectionClockwise() override;
  void RotateSelectionCounterClockwise() override;
  void FlipSelectionVertically() override;
  void FlipSelectionHorizontally() override;

  void Undo() override;
  void Redo() override;
  void TakeScreenshot() override;

 private:
  // A first press sets only the start, so this stays false until a drag has given the other corner
  // too.
  bool HasRectangle() const { return _mSelectionStartWorldPosition && _mSelectionLastWorldPosition; }
  std::vector<shooter::VectorHex> CellsInRectangle() const;
  void SetClipboard(LevelEditorSelection clipboard);

  VuvavedLevelEditor& levelEditor_;
  bool _mSelectionToolActive = false;
  // The corner where the drag began. It can be the larger one in x or y, so use IsInsideSelection
  // instead of comparing directly.
  std::optional<engine::Vec2> _mSelectionStartWorldPosition;
  std::optional<engine::Vec2> _mSelectionLastWorldPosition;
  engine::Vec3 _mCurrentMouseWorldPosition;
  // After a copy this holds offsets, not cells of the board, and the same offset serves for
  // wherever it is pasted.
  LevelEditorSelection _mClipboard;
  // The cells of the board that were copied last.
  std::vector<shooter::VectorHex> cachedSelectionPositions;
};

}  // namespace game
