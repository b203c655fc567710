#include "tools/editor/selection/SegmentSeparator.h"

#include <algorithm>

#include "BubbleShooterFramework/board/IBoard.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"

namespace game {

using engine::Vec2;

ENGINE_COMPONENT(SegmentSeparator);

namespace {

// From the middle of a row's first cell to the middle of the line below it.
constexpr float X_OFFSET = 5.18f;
constexpr float Y_OFFSET = -0.45f;

std::pair<int, int> OccupiedRows(const shooter::IBoard& board) {
  return {board.FirstOccupiedRow(), board.LastOccupiedRow()};
}

}  // namespace

void SegmentSeparator::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_linePrefab", m_linePrefab);
  f("m_segmentSize", m_segmentSize);
}

void SegmentSeparator::Init() {
  board->BoardSizeChanged.Remove(this, &SegmentSeparator::HandleBoardSizeChanged);
  board->BoardSizeChanged.Add(this, &SegmentSeparator::HandleBoardSizeChanged);
  Clear();
  StartRoutine(DisplayRoutine());
}

engine::Routine SegmentSeparator::DisplayRoutine() {
  constexpr int kFramesOfFirstLayout = 5;
  for (int frame = 0; frame < kFramesOfFirstLayout; ++frame) co_await engine::EndOfFrame();
  Redraw();
}

void SegmentSeparator::SetIsVisible(bool isVisible) {
  m_isVisible = isVisible;
  Redraw();
}

void SegmentSeparator::SetSegmentSize(int size) {
  m_segmentSize = size;
  Redraw();
}

void SegmentSeparator::Redraw() {
  Clear();
  if (!m_isVisible || !board) return;
  drawnRows_ = OccupiedRows(*board);
  const auto [first, last] = drawnRows_;
  for (int row = first; row < last; ++row) {
    if (row == first) {
      PlaceLineBelow(row - 1);
    } else if ((row - first + 1) % std::max(1, m_segmentSize) == 0) {
      PlaceLineBelow(row);
    }
  }
}

void SegmentSeparator::PlaceLineBelow(int row) {
  engine::GameObject& line = engine::Instantiate(m_linePrefab, &Object());
  // Kept from the container's corner, which this object follows.
  const Vec2 cell = board->GetLocalPosition(shooter::VectorHex::FromColumnRowCoordinates(0, row));
  line.transform.SetLocalPosition(cell + Vec2{X_OFFSET, Y_OFFSET});
  m_Instances.emplace_back(&line);
}

void SegmentSeparator::Clear() {
  for (const auto& line : m_Instances) engine::DestroyNow(line.Get());
  m_Instances.clear();
}

void SegmentSeparator::OnLateUpdate() {
  if (!board) return;
  GetTransform().SetPosition(board->BubbleContainer().transform.Position());
  // The board tells of a new row before a bubble stands in it, and nothing of painting within its size.
  if (m_isVisible && drawnRows_ != OccupiedRows(*board)) Redraw();
}

void SegmentSeparator::OnDestroy() {
  if (board) board->BoardSizeChanged.Remove(this, &SegmentSeparator::HandleBoardSizeChanged);
}

}  // namespace game
