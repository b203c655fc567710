#include <algorithm>
#include <optional>

#include "BubbleShooterFramework/board/IBoard.h"
#include "engine/canvas/Pointers.h"
#include "engine/device/Input.h"
#include "engine/graphs/GraphAction.h"
#include "engine/render/Camera.h"
#include "foundation/logging/LogIt.h"
#include "tools/editor/InputHelper.h"
#include "tools/editor/LevelEditorViewModel.h"
#include "tools/editor/VuvavedLevelEditor.h"
#include "tools/editor/paint/IPaintable.h"

namespace game {

using engine::Input;
using engine::MouseButton;
using engine::Vec2;
using shooter::VectorHex;

// The state of the level editor's graph in which the designer paints: it leads the tools of both mouse
// buttons over the board, and makes one step of the undo history of each stroke. Only the left button's tool
// hovers. A stroke has no gaps, however far the mouse moves between two frames.
class LevelEditorDrawBubblesStateAction : public engine::GraphAction {
 public:
  void Enter() override {
    levelEditor = Object().Get<VuvavedLevelEditor>();
    if (!levelEditor) return LogIt::Error(this, "The graph's object has no level editor.");
    historyMoving_ = levelEditor->HistoryMoving.Add(levelEditor.Get(), [this] { EndStrokes(); });
  }

  void Exit() override {
    if (levelEditor) levelEditor->HistoryMoving.Remove(historyMoving_);
  }

  void Update() override {
    if (!levelEditor) return;
    const bool draws = !levelEditor->ViewModel().SelectionToolActive() && levelEditor->canDrawBubbles;
    for (MouseButton button : {MouseButton::Left, MouseButton::Right}) FollowStroke(button, draws);
    IPaintable* left = levelEditor->ActivePaint1();
    if (previousActivePaint1.Get() != left) EndHover(previousActivePaint1.Get());
    previousActivePaint1 = left;
    const std::optional<Vec2> place = draws ? PlaceOnBoard() : std::nullopt;
    if (place) {
      Paint(left, MouseButton::Left, *place);
      Paint(levelEditor->ActivePaint2(), MouseButton::Right, *place);
      Hover(left, CellAt(*place));
    } else {
      EndHover(left);
    }
    previousPlace_ = place;
    TakeSnapshotOfStroke();
  }

 private:
  VectorHex CellAt(Vec2 place) const { return levelEditor->Board().GetIndexFromWorldPoint(place); }

  // Where in the world the mouse is; nothing while it is over no cell, or over a panel.
  std::optional<Vec2> PlaceOnBoard() const {
    if (!engine::Camera::Main() || engine::Pointers::IsOverInterface()) return {};
    const Vec2 place = InputHelper::MouseWorldPoint();
    return levelEditor->Board().IsValidGridPosition(CellAt(place)) ? std::optional(place) : std::nullopt;
  }

  bool& IsStroke(MouseButton button) { return isStroke_[static_cast<int>(button)]; }

  // A press that the eyedropper, the selection or a panel took is no stroke, wherever it is dragged.
  void FollowStroke(MouseButton button, bool draws) {
    const bool begins =
        Input::WasPressed(button) && !engine::Pointers::IsOverInterface(-1 - static_cast<int>(button));
    IsStroke(button) = draws && Input::IsHeld(button) && (begins || IsStroke(button));
  }

  void Paint(IPaintable* tool, MouseButton button, Vec2 place) {
    const bool begins = Input::WasPressed(button);
    if (!tool || !IsStroke(button) || (tool->ClickOnly() && !begins)) return;
    needToTakeUndoSnapshot = true;
    const shooter::IBoard& board = levelEditor->Board();
    const Vec2 from = begins ? place : previousPlace_.value_or(place);
    const int steps = 1 + static_cast<int>(engine::Distance(from, place) / board.CellRadius());
    for (int step = 1; step <= steps; ++step) {
      const VectorHex cell = CellAt(engine::Lerp(from, place, float(step) / float(steps)));
      if (board.IsValidGridPosition(cell)) tool->OnClick(*levelEditor, cell);
    }
  }

  void Hover(IPaintable* tool, VectorHex cell) {
    if (!tool) return;
    tool->IsHovering() ? tool->OnHoverStay(*levelEditor, cell) : tool->OnHoverEnter(*levelEditor, cell);
  }

  void EndHover(IPaintable* tool) {
    if (tool && tool->IsHovering()) tool->OnHoverExit(*levelEditor);
  }

  // Though the buttons are still held.
  void EndStrokes() {
    std::ranges::fill(isStroke_, false);
    TakeSnapshotOfStroke();
  }

  void TakeSnapshotOfStroke() {
    if (!needToTakeUndoSnapshot || IsStroke(MouseButton::Left) || IsStroke(MouseButton::Right)) return;
    needToTakeUndoSnapshot = false;
    levelEditor->TakeSnapshot();
  }

  engine::Ref<VuvavedLevelEditor> levelEditor;
  engine::Ref<IPaintable> previousActivePaint1;
  std::optional<Vec2> previousPlace_;
  bool isStroke_[engine::kMouseButtons] = {};
  bool needToTakeUndoSnapshot = false;
  engine::EventToken historyMoving_;
};

ENGINE_GRAPH_ACTION(LevelEditorDrawBubblesStateAction);

}  // namespace game
