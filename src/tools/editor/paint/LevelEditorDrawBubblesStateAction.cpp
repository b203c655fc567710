#include <optional>

#include "BubbleShooterFramework/board/IBoard.h"
#include "engine/canvas/Pointers.h"
#include "engine/graphs/GraphAction.h"
#include "engine/machine/Input.h"
#include "engine/render/Camera.h"
#include "foundation/logging/LogIt.h"
#include "tools/editor/LevelEditorViewModel.h"
#include "tools/editor/VuvavedLevelEditor.h"
#include "tools/editor/paint/IPaintable.h"

namespace game {

using engine::Input;
using engine::MouseButton;
using shooter::VectorHex;

// The state of the level editor's graph in which the designer paints: it leads the tools of both mouse
// buttons over the board, and makes one step of the undo history of each stroke. Only the left button's tool
// hovers.
class LevelEditorDrawBubblesStateAction : public engine::GraphAction {
 public:
  void Enter() override {
    levelEditor = Object().Get<VuvavedLevelEditor>();
    if (!levelEditor) LogIt::Error(this, "The graph's object has no level editor.");
  }

  void Update() override {
    if (!levelEditor || levelEditor->ViewModel().SelectionToolActive() || !levelEditor->canDrawBubbles)
      return;
    IPaintable* left = levelEditor->ActivePaint1();
    if (previousActivePaint1.Get() != left) EndHover(previousActivePaint1.Get());
    previousActivePaint1 = left;
    if (const std::optional<VectorHex> cell = CellUnderMouse()) {
      Paint(left, MouseButton::Left, *cell);
      Paint(levelEditor->ActivePaint2(), MouseButton::Right, *cell);
      Hover(left, *cell);
    } else {
      EndHover(left);
    }
    EndStroke();
  }

 private:
  std::optional<VectorHex> CellUnderMouse() const {
    const engine::Camera* camera = engine::Camera::Main();
    if (!camera || engine::Pointers::IsOverInterface()) return {};
    const shooter::IBoard& board = levelEditor->Board();
    const VectorHex cell = board.GetIndexFromWorldPoint(camera->ScreenToWorld(Input::MousePosition()));
    return board.IsValidGridPosition(cell) ? std::optional(cell) : std::nullopt;
  }

  void Paint(IPaintable* tool, MouseButton button, VectorHex cell) {
    if (!tool || !(Input::WasPressed(button) || (Input::IsHeld(button) && !tool->ClickOnly()))) return;
    // A press that began on a panel is no stroke, wherever it is dragged.
    if (engine::Pointers::IsOverInterface(-1 - static_cast<int>(button))) return;
    needToTakeUndoSnapshot = true;
    tool->OnClick(*levelEditor, cell);
  }

  void Hover(IPaintable* tool, VectorHex cell) {
    if (!tool) return;
    tool->IsHovering() ? tool->OnHoverStay(*levelEditor, cell) : tool->OnHoverEnter(*levelEditor, cell);
  }

  void EndHover(IPaintable* tool) {
    if (tool && tool->IsHovering()) tool->OnHoverExit(*levelEditor);
  }

  void EndStroke() {
    if (!needToTakeUndoSnapshot || Input::IsHeld(MouseButton::Left) || Input::IsHeld(MouseButton::Right))
      return;
    needToTakeUndoSnapshot = false;
    levelEditor->TakeSnapshot();
  }

  engine::Ref<VuvavedLevelEditor> levelEditor;
  engine::Ref<IPaintable> previousActivePaint1;
  bool needToTakeUndoSnapshot = false;
};

ENGINE_GRAPH_ACTION(LevelEditorDrawBubblesStateAction);

}  // namespace game
