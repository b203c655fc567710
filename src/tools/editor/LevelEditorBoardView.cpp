/*
 * Turns the mouse and the keys into calls on the view-model, once per update, while the view
 * itself remembers only whether a drag is going on and hands the same view-model to the view of
 * the selection box.
 */
#include "tools/editor/LevelEditorBoardView.h"

#include "engine/canvas/Pointers.h"
#include "foundation/logging/LogIt.h"
#include "tools/editor/InputHelper.h"

namespace game {

using engine::Input;
using engine::Key;

ENGINE_COMPONENT(LevelEditorBoardView);

void LevelEditorBoardView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("SelectionBoxView", selectionBoxView_);
}

void LevelEditorBoardView::RefreshView() {
  if (selectionBoxView_) selectionBoxView_->SetViewModel(ViewModel());
}

void LevelEditorBoardView::OnUpdate() {
  // Comes before the early return, so that letting go of the button ends the drag even while the
  // tool is off.
  if (!Input::IsHeld()) isDragging_ = false;
  if (!ViewModel() || !ViewModel()->SelectionToolActive()) return;
  FollowMouse();
  ReadKeys();
}

void LevelEditorBoardView::FollowMouse() {
  const engine::Vec2 point = InputHelper::MouseWorldPoint();
  ViewModel()->SetCurrentMouseWorldPosition(point);
  if (Input::WasPressed()) {
    // A click on a panel leaves the rectangle as it is.
    isDragging_ = !engine::Pointers::IsOverInterface();
    if (isDragging_) ViewModel()->SetSelectionStartWorldPosition(point);
  } else if (isDragging_) {
    ViewModel()->SetSelectionLastWorldPosition(point);
  }
}

void LevelEditorBoardView::ReadKeys() {
  const bool copy = InputHelper::WasPressed(Key::C), cut = InputHelper::WasPressed(Key::X),
             paste = InputHelper::WasPressed(Key::V);
  // Each bool counts as 0 or 1, so C and V in the same frame add up to 2 and neither is carried
  // out.
  if (copy + cut + paste > 1)
    return LogIt::Warn(
        "You hit multiple keys in the same frame. Impressive! Ignoring cut/copy/paste commands.");
  if (copy) ViewModel()->CopySelection();
  if (cut) ViewModel()->CutSelection();
  if (paste) ViewModel()->PasteSelection();
}

}  // namespace game
