/*
 * Keeps a marker object for each valid cell of the board, stored row by row. Redraw trims or adds
 * rows at the end until their number matches the board's, and clears them first if the column
 * count has changed. The markers are children of this object, which follows the bubble container
 * on each late update, so scrolling needs no redraw.
 */
#include "tools/editor/panels/BoardGridDrawer.h"

#include "BubbleShooterFramework/board/IBoard.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"

namespace game {

ENGINE_COMPONENT(BoardGridDrawer);

void BoardGridDrawer::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("circle1Prefab", circle1Prefab);
  f("circle2Prefab", circle2Prefab);
}

void BoardGridDrawer::Init() {
  board->BoardSizeChanged.Add(this, [this](int, int) { Redraw(); });
  m_isVisible = true;
  Redraw();
}

void BoardGridDrawer::SetIsVisible(bool visible) {
  // The new state is stored before Redraw tests it, and a call that changes nothing stops here.
  if (std::exchange(m_isVisible, visible) == visible) return;
  visible ? Redraw() : Clear();
}

// A board grows row by row while a level is loaded, so the markers that are still right stay.
void BoardGridDrawer::Redraw() {
  if (!m_isVisible || !board) return;
  if (drawnColumns_ != board->ColCount()) Clear();
  drawnColumns_ = board->ColCount();
  while (static_cast<int>(circles.size()) > board->RowCount()) RemoveLastRow();
  // Must precede AddRow, which gives markers world positions. If this object moved into place
  // afterwards, it would carry the new markers away from their cells.
  FollowBubbles();
  while (static_cast<int>(circles.size()) < board->RowCount()) AddRow();
}

void BoardGridDrawer::Clear() {
  while (!circles.empty()) RemoveLastRow();
}

void BoardGridDrawer::AddRow() {
  // Taken before the row is appended, so the old size is the new index: with rows 0 to 2 drawn,
  // this is 3.
  int row = static_cast<int>(circles.size());
  Row& markers = circles.emplace_back();
  for (int column = 0; column < drawnColumns_; ++column) {
    auto cell = shooter::VectorHex::FromColumnRowCoordinates(column, row);
    // Skipped cells leave no gap, so a marker's index in its row need not be its column.
    if (!board->IsValidGridPosition(cell)) continue;
    engine::GameObject& marker = engine::Instantiate(row % 2 ? circle2Prefab : circle1Prefab, &Object());
    marker.transform.SetPosition({board->GetWorldPosition(cell), 0});
    markers.emplace_back(&marker);
  }
}

void BoardGridDrawer::RemoveLastRow() {
  for (const auto& marker : circles.back()) engine::DestroyNow(marker.Get());
  circles.pop_back();
}

void BoardGridDrawer::FollowBubbles() {
  if (board) GetTransform().SetPosition(board->BubbleContainer().transform.Position());
}

}  // namespace game
