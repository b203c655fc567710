/*
 * Keeps the bubbles of a hex grid and translates between its cells and points in the world.
 * SetCell and RemoveCell change the grid first, then the bubble's object, and fire their event
 * last, so that listeners find the change complete. Cells have fixed places inside the container,
 * so a scroll or a change of screen moves just the container, and every conversion to or from
 * world points goes through it. CreateMemento reads the grid into a snapshot, and LoadMemento
 * empties the board and refills it through SetCell.
 */
#include "BubbleShooterFramework/board/Board.h"

#include <algorithm>
#include <cmath>

#include "BubbleShooterFramework/board/BoardMemento.h"
#include "BubbleShooterFramework/board/ObjectLayers.h"
#include "BubbleShooterFramework/board/ScreenEdges.h"
#include "BubbleShooterFramework/bubbles/BubbleFactory.h"
#include "BubbleShooterFramework/bubbles/ColoredBubbleBase.h"
#include "engine/canvas/Screen.h"
#include "engine/files/Preferences.h"
#include "engine/objects/World.h"
#include "engine/physics/Physics.h"
#include "engine/render/TextMesh.h"
#include "engine/resources/Template.h"
#include "foundation/logging/LogIt.h"

namespace shooter {

using engine::GameObject;
using engine::Vec2;
using game::LogIt;

ENGINE_COMPONENT(Board);

void Board::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_rowCount", m_rowCount);
  f("m_colCount", m_colCount);
  f("m_cellRadius", m_cellRadius);
  f("m_bubbleContainer", m_bubbleContainer);
  f("m_ceiling", m_ceiling);
  f("maxRowsOnScreen", maxRowsOnScreen);
  f("topOfScreenOffset", topOfScreenOffset);
  f("m_rowMarkerPrefab", m_rowMarkerPrefab);
}

// RemoveCell only ever lowers the row, so it starts at a number large enough for the first removal
// to replace it. Keys left in the lock sets would go on holding back turns and falls.
void Board::Init() {
  highestDestroyedBubbleRow_ = 9999;
  TurnLocks.clear();
  FallLocks.clear();
}

// Without a container of its own the board's object takes that part, and whatever moves the
// container then moves the board itself.
GameObject& Board::BubbleContainer() const {
  return m_bubbleContainer ? *m_bubbleContainer : Object();
}

// --- what stands on it ---

void Board::SetCell(int col, int row, IBubble* bubble, int layer) {
  const VectorHex position = VectorHex::FromColumnRowCoordinates(col, row);
  // A refused bubble stays off the board: no cell, no parent, no event. Callers can tell by
  // IsOnBoard, as LoadMemento does.
  if (!IsValidGridPosition(position))
    return LogIt::Warn(this, position.ToString() + " is not a valid grid position");
  BaseGrid::SetCell(col, row, bubble, layer);
  Place(*bubble);
  bubble->GetGameObject().SetLayer(kBoardLayer);
  bubble->SetIsOnBoard(true);
  BubbleAddedEvent(bubble);
}

void Board::RemoveCell(int col, int row, int layer) {
  // Looked up before the base class empties the cell, since the steps below still need the bubble.
  // It is only detached here, not destroyed, so listeners can still use it.
  IBubble* bubble = GetCell(col, row, layer);
  if (!bubble)
    return LogIt::Error("Board", "RemoveCell was asked to remove a bubble at col " + std::to_string(col) +
                                     ", row " + std::to_string(row) + " that does not exist on layer " +
                                     std::to_string(layer));
  BaseGrid::RemoveCell(col, row, layer);
  bubble->GetGameObject().SetParent(nullptr);
  bubble->SetIsOnBoard(false);
  // Rows count downwards, so the highest row is the smallest number: removals in rows 7, 4 and 6
  // leave 4.
  highestDestroyedBubbleRow_ = std::min(highestDestroyedBubbleRow_, row);
  BubbleRemovedEvent(bubble);
}

void Board::ClearAndDestroyBubbles() {
  // The list is taken before Clear, which leaves no other way to reach the bubbles.
  const std::vector<IBubble*> bubbles = Cells();
  Clear();
  for (IBubble* bubble : bubbles) engine::DestroyNow(&bubble->GetGameObject());
}

// Listeners hear of the new size last, when the bubbles already hang in their places.
void Board::Resize(int newColCount, int newRowCount) {
  BaseGrid::Resize(newColCount, newRowCount);
  RepositionBubbles();
  BoardSizeChanged(newColCount, newRowCount);
}

void Board::RepositionBubbles() {
  ForEach([this](IBubble* bubble) { Place(*bubble); });
}

// Rotation and scale are reset too, as a bubble may bring others from where it was before. The
// place follows from the bubble's own Position, which has to be set by then.
void Board::Place(IBubble& bubble) const {
  GameObject& object = bubble.GetGameObject();
  object.SetParent(&BubbleContainer(), false);
  object.transform.SetLocalRotation(0);
  object.transform.SetLocalScale(1);
  object.transform.SetLocalPosition(GetLocalPosition(bubble.Position()));
}

// --- where its cells are ---

float Board::VerticalDistanceBetweenBubbles() const {
  // Touching circles in neighbouring rows form triangles with sides of two radii, whose height is
  // the radius times the root of 3. A radius of 0.5 gives about 0.866.
  return std::sqrt(3 * m_cellRadius * m_cellRadius);
}

float Board::MaxY() const {
  // The offset is negative by default and so lowers the top row: a safe top of 5 with -1.2 gives
  // 3.8.
  return ScreenEdges::Now().safeTop + topOfScreenOffset;
}

void Board::OnLateUpdate() {
  const engine::Vec2 corner = engine::Screen::SafeArea().Max();
  if (corner == screenCorner_) return;
  // A window that is drawn larger, or a phone that is unfolded: the bubbles stay below the edge.
  const bool isFirst = std::exchange(screenCorner_, corner) == engine::Vec2{};
  // Stored before the return below, so that the first frame records its MaxY without moving
  // anything. Later the container moves by the difference alone, which keeps the scroll: from 3.8
  // to 4.3 it rises by 0.5.
  const float before = std::exchange(maxY_, MaxY());
  if (isFirst) return;
  engine::Transform& container = BubbleContainer().transform;
  container.SetPosition(container.Position() + engine::Vec3{0, maxY_ - before, 0});
}

// Odd rows are shifted by half a cell and hold one bubble less: with 10 columns, row 0 takes
// columns 0 to 9 and row 1 takes 0 to 8. Rows have no upper limit here, which LoadMemento relies
// on after cutting the board to one row.
bool Board::IsValidGridPosition(VectorHex position) const {
  const int row = position.Row(), columns = ColCount() - (row & 1);
  return position.Col() >= 0 && row >= 0 && position.Col() < columns;
}

// The centre of a cell, measured from the container's top left corner. With a radius of 0.5,
// column 2 of row 1 lies at x = 0.5 * (4 + 1 + 1) = 3 and y = -0.5 - 0.866 = -1.366.
Vec2 Board::GetLocalPosition(VectorHex position) const {
  const int row = position.Row();
  return {m_cellRadius * static_cast<float>(2 * position.Col() + 1 + (row & 1)),
          -m_cellRadius - VerticalDistanceBetweenBubbles() * static_cast<float>(row)};
}

Vec2 Board::GetWorldPosition(VectorHex position) const {
  return BubbleContainer().transform.ToWorld(GetLocalPosition(position));
}

Vec2 Board::ContainerPosition() const {
  return BubbleContainer().transform.Position();
}

// Treats cells as rectangles, one row distance high and two radii wide, so near the slanted
// borders of a hexagon the answer can be the cell next to it. The point (3, -1.366) with a radius
// of 0.5 gives row floor(1.577) = 1, then x = 2.5 after the shift of odd rows, and column 2.
VectorHex Board::GetIndexFromLocalPoint(Vec2 point) const {
  const int row = static_cast<int>(std::floor(-point.y / VerticalDistanceBetweenBubbles()));
  if (row & 1) point.x -= m_cellRadius;
  return VectorHex::FromColumnRowCoordinates(static_cast<int>(std::floor(point.x / (2 * m_cellRadius))), row);
}

// Takes off the container's position alone, so it reverses GetWorldPosition only while the
// container is neither rotated nor scaled.
VectorHex Board::GetIndexFromWorldPoint(Vec2 worldPosition) const {
  return GetIndexFromLocalPoint(worldPosition - ContainerPosition());
}

bool Board::GetNearestAvailableIndexFromWorldPoint(Vec2 worldPosition, VectorHex& cell) const {
  // An empty list is not the same as none: it ignores no type, so only empty cells count as free.
  return FindNearestCell(worldPosition, std::span<const BubbleType>(), cell);
}

bool Board::FindNearestCell(Vec2 worldPosition, std::optional<std::span<const BubbleType>> ignoredTypes,
                            VectorHex& cell) const {
  auto isFree = [&](VectorHex position) {
    const IBubble* there = GetCell(position, 0);
    return IsValidGridPosition(position) &&
           (!there || !ignoredTypes || std::ranges::count(*ignoredTypes, there->GetBubbleType()) > 0);
  };
  // Written to the result at once, so that a failed search still leaves the cell under the point
  // there.
  const VectorHex under = cell = GetIndexFromWorldPoint(worldPosition);
  if (IsValidGridPosition(under) && !GetCell(under, 0)) return true;
  const int firstRow = FirstOccupiedRow();
  float nearest = engine::kEndless;
  for (VectorHex neighbor : under.GetNeighbors()) {
    // Rows above the first occupied one are left out, even where their cells are empty.
    if (neighbor.Row() < firstRow || !isFree(neighbor)) continue;
    const float distance = (GetWorldPosition(neighbor) - worldPosition).LengthSquared();
    // At equal distances the neighbour that came first stays.
    if (distance >= nearest) continue;
    nearest = distance;
    cell = neighbor;
  }
  return nearest < engine::kEndless;
}

// The distance that brings the top of a chosen row to MaxY. With rows 0 to 24 occupied and 10 on
// screen, 15 rows are too many, so row 15 goes to the top and 24 is the last in view. If all rows
// fit, the first occupied one goes there. The argument hides the field of the same name.
float Board::GetScrollAmount(int maxRowsOnScreen, bool useLastOccupiedRow) const {
  const int first = std::max(0, FirstOccupiedRow());
  const int last = useLastOccupiedRow ? LastOccupiedRow() : RowCount() - 1;
  const int rowsBelow = std::max(0, last - first + 1 - maxRowsOnScreen);
  return MaxY() - ContainerPosition().y +
         VerticalDistanceBetweenBubbles() * static_cast<float>(first + rowsBelow);
}

// --- its colours ---

template <class Visit>
void Board::ForEachCountedBubble(bool useDragonfly, Visit visit) const {
  // Bubbles that are leaving, or whose mask stands for everything, say nothing about which colours
  // remain, so they don't count.
  ForEach([&](const IBubble* bubble) {
    const bool isDragonfly = bubble->GetBubbleType() == BubbleType::DragonflyBubble;
    if (!bubble->IsLeaving() && !IsEverything(bubble->GetBubbleColorMask()) && (useDragonfly || !isDragonfly))
      visit(bubble->GetBubbleColorMask());
  });
}

BubbleColorMask Board::GetBubbleColorsOnBoard(bool useDragonfly) const {
  BubbleColorMask colors = BubbleColorMask::colorless;
  ForEachCountedBubble(useDragonfly, [&](BubbleColorMask mask) { colors |= mask; });
  return colors;
}

std::vector<BubbleColorMask> Board::GetBubbleColorsOnBoardAsArray(bool useDragonfly) const {
  std::vector<BubbleColorMask> colors;
  ForEachCountedBubble(useDragonfly, [&](BubbleColorMask mask) {
    for (BubbleColorMask color : kBubbleColorMasks)
      if (IsColor(mask, color) && std::ranges::find(colors, color) == colors.end()) colors.push_back(color);
  });
  return colors;
}

// --- snapshots ---

BoardMemento Board::CreateMemento() const {
  // Reads column by column and takes all layers of a cell. LoadMemento puts the bubbles back in
  // this order.
  BoardMemento memento;
  memento.colorRandomizers = currentColorRandomizers;
  for (int col = 0; col < ColCount(); ++col)
    for (int row = 0; row < RowCount(); ++row)
      for (const IBubble* bubble : GetCells(VectorHex::FromColumnRowCoordinates(col, row)))
        memento.Bubbles.push_back(game::BubbleTypeBubbleDataPair::FromBubble(*bubble));
  return memento;
}

void Board::LoadMemento(const BoardMemento& memento, const IBubbleDatabase& bubbleDatabase) {
  ClearAndDestroyBubbles();
  Resize(ColCount(), 1);
  // Has to precede the loop, in which coloured bubbles resolve their placeholders with these
  // randomizers.
  currentColorRandomizers = memento.colorRandomizers;
  for (const auto& [bubbleType, saveData] : memento.Bubbles) {
    IBubble* bubble = MakeBubble(bubbleDatabase, bubbleType, saveData, this);
    // A bubble that can't be made is left out, and the rest of the snapshot still loads.
    if (!bubble) continue;
    if (auto* colored = dynamic_cast<ColoredBubbleBase*>(bubble))
      colored->TakePlaceholder(currentColorRandomizers);
    SetCell(bubble->Position(), bubble, bubble->Layer());
    // The board may have been wider.
    if (!bubble->IsOnBoard()) ReturnToPool(bubble);
  }
}

// --- the level editor's row numbers ---

void Board::SpawnRowNumbers() {
  if (engine::Preferences::GetInt(ShowRowNumberKey, 1) == 0 || !m_rowMarkerPrefab) return;
  const int last = LastOccupiedRow();
  for (int row = 0; row <= last; ++row) {
    GameObject& marker = engine::Instantiate(m_rowMarkerPrefab, &BubbleContainer());
    const float y = GetLocalPosition(VectorHex::FromColumnRowCoordinates(0, row)).y;
    marker.transform.SetLocalPosition(Vec2{-m_cellRadius, y});
    // Numbers count from the bottom: with row 11 the last, row 0 shows 12 and row 11 shows 1.
    if (auto* label = marker.GetInChildren<engine::TextMesh>()) label->text = std::to_string(last - row + 1);
    spawnedRowMarkers_.emplace_back(&marker);
  }
}

void Board::ClearRowNumbers() {
  for (const auto& marker : spawnedRowMarkers_) engine::Destroy(marker.Get());
  spawnedRowMarkers_.clear();
}

}  // namespace shooter
