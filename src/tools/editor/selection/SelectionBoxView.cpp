/*
 * Draws the selection rectangle between the two corners of a drag and a ghost board with the
 * clipboard's bubbles beside the mouse. RefreshView updates both from the view-model, on presses
 * and releases of the pointer and on property changes. The ghost board is built when first needed
 * and afterwards only moved, until a refresh finds no reason to show it or the clipboard changes.
 * The marks on cells to erase hang beneath it.
 */
#include "tools/editor/selection/SelectionBoxView.h"

#include <algorithm>

#include "engine/device/Input.h"
#include "engine/objects/World.h"
#include "engine/render/LineRenderer.h"
#include "engine/resources/Template.h"
#include "tools/editor/EditedBoard.h"
#include "tools/editor/selection/LevelEditorSelection.h"

namespace game {

using engine::Input;
using engine::Vec2;
using engine::Vec3;
using shooter::VectorHex;

ENGINE_COMPONENT(SelectionBoxView);

namespace {

// Over all bubbles of the board and their names, in the order that it had in itself.
void BringToFront(engine::GameObject& object) {
  constexpr int kOrdersOfLayer = 10000;
  for (auto* renderer : object.GetAllInChildren<engine::Renderer>(engine::Inactive::Include)) {
    // Packs layer and order into one number, so that the old layers keep their sequence inside the
    // single new one: order 15 in the layer of index 2 becomes 30015. The old layer has to be read
    // before the next statement replaces it.
    renderer->SetSortingOrder((renderer->GetSortingLayer().Index() + 1) * kOrdersOfLayer +
                              renderer->SortingOrder());
    renderer->SetSortingLayer("OnTop");
  }
}

}  // namespace

void SelectionBoxView::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("zPosition", zPosition);
  f("ghostOffset", ghostOffset);
  f("mGhostBoardPrefab", mGhostBoardPrefab);
  f("m_willEraseIndicatorPrefab", m_willEraseIndicatorPrefab);
}

shooter::IBoard* SelectionBoxView::GhostBoard() const {
  return mGhostBoard.Get();
}

void SelectionBoxView::OnCreate() {
  mLineRenderer = Object().GetInChildren<engine::LineRenderer>();
  mLineRenderer->useWorldSpace = true;
  mLineRenderer->Object().SetLayer(kLayer);
  RefreshView();
}

void SelectionBoxView::OnUpdate() {
  // A press hides the ghost board, since UpdateGhostBoard shows none while the pointer is held,
  // and the release brings it back.
  if (Input::WasPressed() || Input::WasReleased()) RefreshView();
}

void SelectionBoxView::RefreshView() {
  // The view-model can come before OnCreate.
  if (!mLineRenderer) return;
  UpdateRectangle();
  UpdateGhostBoard();
}

void SelectionBoxView::RefreshProperty(const std::string& key) {
  // UpdateGhostBoard keeps a ghost board that exists, so without this it would go on showing the
  // old clipboard.
  if (key == "Clipboard") DestroyGhostBoard();
  RefreshView();
}

void SelectionBoxView::UpdateRectangle() {
  const ILevelEditorBoardViewModel* model = ViewModel();
  const bool isShown = model && model->SelectionToolActive() && model->SelectionStartWorldPosition() &&
                       model->SelectionLastWorldPosition();
  mLineRenderer->SetEnabled(isShown);
  if (!isShown) return;
  const Vec2 start = *model->SelectionStartWorldPosition(), last = *model->SelectionLastWorldPosition();
  // minmax returns references, which stay valid because start and last are named variables. A drag
  // from x 3 to x 1 gives left 1 and right 3.
  const auto [left, right] = std::minmax(start.x, last.x);
  const auto [bottom, top] = std::minmax(start.y, last.y);
  mLineRenderer->points = {{left, top, zPosition},
                           {right, top, zPosition},
                           {right, bottom, zPosition},
                           {left, bottom, zPosition},
                           {left, top, zPosition}};
}

void SelectionBoxView::UpdateGhostBoard() {
  const ILevelEditorBoardViewModel* model = ViewModel();
  // Tests the selected positions and not the bubbles, so that a region of empty cells still gets a
  // board to carry the eraser marks.
  if (!model || Input::IsHeld() || !model->SelectionToolActive() ||
      model->Clipboard().SelectionPositions.empty())
    return DestroyGhostBoard();
  if (!mGhostBoard) CreateGhostBoard();
  UpdateEraserIndicators();
  const Vec2 mouse = model->CurrentMouseWorldPosition();
  mGhostBoard->GetGameObject().transform.SetPosition(Vec3{mouse + ghostOffset, zPosition});
}

void SelectionBoxView::CreateGhostBoard() {
  engine::GameObject& object = engine::Instantiate(mGhostBoardPrefab, &Object());
  mGhostBoard = object.Get<shooter::IBoard>();
  for (const BubbleTypeBubbleDataPair& record : ViewModel()->Clipboard().BubbleData) {
    // If column 12 does not fit, the board gets 14 columns, of which an odd row has 13, numbered 0
    // to 12.
    const VectorHex cell = LevelEditorSelection::CellOf(record);
    // A tall region, turned, is wider than any level; and odd rows are one cell short.
    if (!mGhostBoard->IsValidGridPosition(cell)) mGhostBoard->Resize(cell.Col() + 2, mGhostBoard->RowCount());
    PlaceRecordedBubble(ViewModel()->GetLevelEditor(), *mGhostBoard, record, cell);
  }
  // Both calls work on the tree as it is now, so they have to follow the placing of the bubbles.
  object.SetLayerOfTree(kLayer);
  BringToFront(object);
}

void SelectionBoxView::UpdateEraserIndicators() {
  if (!ViewModel()->PasteNegativeSpace()) return engine::DestroyNow(eraserIndicators_.Get());
  if (eraserIndicators_) return;
  eraserIndicators_ = &engine::NewObject("EraserIndicators", &mGhostBoard->GetGameObject());
  for (VectorHex cell : ViewModel()->Clipboard().SelectionPositions) {
    // Cells that the ghost board fills need no mark, so the bubbles must have been placed before.
    if (!mGhostBoard->GetCells(cell).empty()) continue;
    engine::Instantiate(m_willEraseIndicatorPrefab, eraserIndicators_.Get())
        .transform.SetLocalPosition(mGhostBoard->GetLocalPosition(cell));
  }
  eraserIndicators_->SetLayerOfTree(kLayer);
}

void SelectionBoxView::DestroyGhostBoard() {
  // The Ref is not reset here: UpdateGhostBoard relies on its testing false once the object is
  // destroyed.
  if (mGhostBoard) engine::DestroyNow(&mGhostBoard->GetGameObject());
}

}  // namespace game
