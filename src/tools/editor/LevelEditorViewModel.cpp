/*
 * Keeps the state of the selection tool and carries out its commands on the board. The two corners
 * of the rectangle, in world coordinates, pick the cells; a copy turns these and their bubbles
 * into a clipboard of offsets, and a paste adds the offsets to the cell under the mouse. Rotating
 * and flipping replace the clipboard and leave the board alone. Cut and paste change the board
 * first and then take one snapshot for the history. Changes of state are announced by property
 * name.
 */
#include "tools/editor/LevelEditorViewModel.h"

#include <algorithm>

#include "BubbleShooterFramework/bubbles/BubbleCapabilities.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "rules/bubbles/LillyPadBubble.h"
#include "tools/editor/BoardScreenshot.h"
#include "tools/editor/EditedBoard.h"
#include "tools/editor/InputHelper.h"
#include "tools/editor/VuvavedLevelEditor.h"
#include "tools/editor/files/FileChooser.h"
#include "tools/editor/paint/BoardEdits.h"

namespace game {

using engine::Preferences;
using engine::Vec2;
using shooter::IBoard;
using shooter::VectorHex;

namespace {

// The other cell of a pad; for any other bubble its own.
VectorHex PartnerCellOf(const BubbleTypeBubbleDataPair& record) {
  const VectorHex cell = LevelEditorSelection::CellOf(record);
  // The orientation key marks a half of a pad. Without it the cell itself is returned, and
  // IsWhollyIn merely asks about the same cell twice.
  const shooter::SaveValue* orientation = record.bubbleData.Find(LillyPadHalf::lillyPadOrientationKey);
  return orientation ? LillyPadHalf::GetConnectedPosition(cell, orientation->As<LillyPadOrientation>())
                     : cell;
}

// So that a pad is taken whole or not at all.
template <class Accepts>
bool IsWhollyIn(const BubbleTypeBubbleDataPair& record, Accepts accepts) {
  return accepts(LevelEditorSelection::CellOf(record)) && accepts(PartnerCellOf(record));
}

// Moves cells and records by the same shift, so that they still match each other. The smallest
// column and the smallest row may come from different cells: with 3 and 2 the shift is built from
// column -3 and row -2. The list must not be empty, because std::ranges::min needs at least one
// element.
void MakeOffsetsFromTopLeft(LevelEditorSelection& selection) {
  std::vector<VectorHex>& cells = selection.SelectionPositions;
  const VectorHex shift =
      VectorHex::FromColumnRowCoordinates(-std::ranges::min(cells, {}, &VectorHex::Col).Col(),
                                          -std::ranges::min(cells, {}, &VectorHex::Row).Row());
  for (VectorHex& cell : cells) cell = cell + shift;
  for (BubbleTypeBubbleDataPair& record : selection.BubbleData)
    LevelEditorSelection::SetCellOf(record, LevelEditorSelection::CellOf(record) + shift);
}

}  // namespace

ILevelEditor& LevelEditorViewModel::GetLevelEditor() const {
  return levelEditor_;
}

// --- properties ---

void LevelEditorViewModel::SetSelectionToolActive(bool value) {
  SetProperty(_mSelectionToolActive, value, "SelectionToolActive");
}

void LevelEditorViewModel::SetSelectionStartWorldPosition(std::optional<Vec2> value) {
  SetProperty(_mSelectionStartWorldPosition, value, "SelectionStartWorldPosition");
}

void LevelEditorViewModel::SetSelectionLastWorldPosition(std::optional<Vec2> value) {
  SetProperty(_mSelectionLastWorldPosition, value, "SelectionLastWorldPosition");
}

void LevelEditorViewModel::SetCurrentMouseWorldPosition(engine::Vec3 value) {
  SetProperty(_mCurrentMouseWorldPosition, value, "CurrentMouseWorldPosition");
}

// Lives in the preferences as 0 or 1 instead of in a field, and counts as on until something has
// been stored.
bool LevelEditorViewModel::PasteNegativeSpace() const {
  return Preferences::GetInt(PasteNegativeSpaceKey, 1) != 0;
}

void LevelEditorViewModel::SetPasteNegativeSpace(bool shouldPasteNegativeSpace) {
  Preferences::SetInt(PasteNegativeSpaceKey, shouldPasteNegativeSpace);
  OnPropertyChanged("PasteNegativeSpace");
}

bool LevelEditorViewModel::RowNumbersActive() const {
  return Preferences::GetInt(ShowRowNumberKey, 1) != 0;
}

void LevelEditorViewModel::SetRowNumbersActive(bool rowNumbersActive) {
  // Stored first, so that RowNumbersActive already gives the new value when the numbers are
  // renewed and the listeners are told.
  Preferences::SetInt(ShowRowNumberKey, rowNumbersActive);
  levelEditor_.RenewRowNumbers();
  OnPropertyChanged("RowNumbersActive");
}

// --- copy, cut and paste ---

bool LevelEditorViewModel::IsInsideSelection(Vec2 worldPosition) const {
  if (!HasRectangle()) return false;
  const Vec2 start = *_mSelectionStartWorldPosition, last = *_mSelectionLastWorldPosition;
  auto isBetween = [](float value, float a, float b) {
    // The corners come in either order, since a drag can go in any direction: with a = 5 and b =
    // 2, a value of 3 lies between them. The edges count as inside.
    return std::min(a, b) <= value && value <= std::max(a, b);
  };
  return isBetween(worldPosition.x, start.x, last.x) && isBetween(worldPosition.y, start.y, last.y);
}

// Returns empty cells too, as long as their row lies between the first and the last occupied one.
// Without both corners the list stays empty.
std::vector<VectorHex> LevelEditorViewModel::CellsInRectangle() const {
  const IBoard& board = levelEditor_.Board();
  std::vector<VectorHex> cells;
  const int lastRow = board.LastOccupiedRow();
  // A negative first row is raised to 0, and the loop does not run if the last row is smaller than
  // that.
  for (int row = std::max(0, board.FirstOccupiedRow()); row <= lastRow; ++row)
    for (int col = 0; col < board.ColCount(); ++col)
      if (const VectorHex cell = VectorHex::FromColumnRowCoordinates(col, row);
          IsInsideSelection(board.GetWorldPosition(cell)))
        cells.push_back(cell);
  return cells;
}

// An empty rectangle leaves the clipboard as it was, but still empties cachedSelectionPositions,
// from which CutSelection sees that there is nothing to cut. A pad with one half outside is not
// recorded as a bubble, though its selected cell stays among the positions.
void LevelEditorViewModel::CopySelection() {
  cachedSelectionPositions = CellsInRectangle();
  if (cachedSelectionPositions.empty()) return;
  auto isSelected = [this](VectorHex cell) { return std::ranges::count(cachedSelectionPositions, cell) > 0; };
  LevelEditorSelection copy{cachedSelectionPositions, {}};
  for (const shooter::IBubble* bubble : levelEditor_.Board().Cells())
    if (auto record = BubbleTypeBubbleDataPair::FromBubble(*bubble); IsWhollyIn(record, isSelected))
      copy.BubbleData.push_back(std::move(record));
  // Only the copy is shifted. cachedSelectionPositions keeps the real cells of the board, which a
  // cut needs afterwards.
  MakeOffsetsFromTopLeft(copy);
  SetClipboard(std::move(copy));
}

void LevelEditorViewModel::CutSelection() {
  CopySelection();
  if (cachedSelectionPositions.empty()) return;
  for (VectorHex cell : cachedSelectionPositions) RemoveBubbles(levelEditor_.Board(), cell);
  // Taken once after the loop, so that the whole cut is a single snapshot and not one for each
  // cell.
  levelEditor_.TakeSnapshot();
}

void LevelEditorViewModel::PasteSelection() {
  if (!HasRectangle()) return;
  IBoard& board = levelEditor_.Board();
  // The mouse alone decides the place: the offset zero lands on the cell under it. The rectangle
  // only has to exist.
  const VectorHex anchor = board.GetIndexFromWorldPoint(InputHelper::MouseWorldPoint());
  auto targetOf = [&](const BubbleTypeBubbleDataPair& record) {
    return anchor + LevelEditorSelection::CellOf(record);
  };
  auto fits = [&](VectorHex offset) { return board.IsValidGridPosition(anchor + offset); };
  std::vector<BubbleTypeBubbleDataPair> records = _mClipboard.BubbleData;
  // Filters a copy of the records, so that a bubble that falls off the board here is still in the
  // clipboard for the next paste. A pad goes as a whole if either half does not fit.
  std::erase_if(records, [&](const BubbleTypeBubbleDataPair& record) { return !IsWhollyIn(record, fits); });

  // When on, the empty cells of the copied shape clear the board beneath them as well; when off,
  // only the cells that receive a bubble are cleared.
  if (PasteNegativeSpace())
    for (VectorHex offset : _mClipboard.SelectionPositions) RemoveBubbles(board, anchor + offset);
  // Clears every target before the first bubble is placed. In a single loop, a later removal could
  // take away something that had just been pasted.
  for (const auto& record : records) RemoveBubbles(board, targetOf(record));
  for (const auto& record : records) PlaceRecordedBubble(levelEditor_, board, record, targetOf(record));
  levelEditor_.TakeSnapshot();
  // The clipboard has not changed here, so a listener must not take this notice as a sign of new
  // content.
  OnPropertyChanged("Clipboard");
}

// --- the clipboard ---

void LevelEditorViewModel::SetClipboard(LevelEditorSelection clipboard) {
  _mClipboard = std::move(clipboard);
  OnPropertyChanged("Clipboard");
}

// Like the other three transformations, does nothing while the tool is off, and goes through
// SetClipboard so that the listeners hear of the result.
void LevelEditorViewModel::RotateSelectionClockwise() {
  if (_mSelectionToolActive) SetClipboard(_mClipboard.RotateClockwise());
}

void LevelEditorViewModel::RotateSelectionCounterClockwise() {
  if (_mSelectionToolActive) SetClipboard(_mClipboard.RotateCounterClockwise());
}

void LevelEditorViewModel::FlipSelectionVertically() {
  if (_mSelectionToolActive) SetClipboard(_mClipboard.FlipVertically());
}

void LevelEditorViewModel::FlipSelectionHorizontally() {
  if (_mSelectionToolActive) SetClipboard(_mClipboard.FlipHorizontally());
}

// --- history and screenshot ---

void LevelEditorViewModel::Undo() {
  levelEditor_.Undo();
}

void LevelEditorViewModel::Redo() {
  levelEditor_.Redo();
}

void LevelEditorViewModel::TakeScreenshot() {
  FileChooser::Ask(
      levelEditor_,
      {.purpose = FileChooser::Purpose::Save, .title = "Screenshot", .extension = ".jpg", .start = {}},
      [&editor = levelEditor_](const std::filesystem::path& file) {
        // The board is drawn when the callback runs, not when the question is asked. The callback
        // holds on to the editor and not to this view-model.
        if (!engine::Files::Write(file, TakeBoardScreenshot(editor.Board()).EncodeJpeg()))
          editor.FailureEvent("No screenshot: could not write " + file.string());
      });
}

}  // namespace game
