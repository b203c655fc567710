/*
 * Two aids for developers. GridDebugDisplay sorts the tiles into vacant and blocked about once a
 * second and paints frames around the blocked ones from that stored result, so the picture can lag
 * behind the mat by up to a second. PlacematNpcViewModelDebug copies the state of one item into
 * its fields in every frame and changes nothing in the item.
 */
#include "village/placemat/PlacematDebug.h"

#include "engine/objects/Time.h"
#include "engine/objects/World.h"
#include "engine/render/Painter.h"
#include "village/placemat/PlacematNpcView.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {

ENGINE_COMPONENT(GridDebugDisplay);
ENGINE_COMPONENT(PlacematNpcViewModelDebug);

// --- the grid ---

void GridDebugDisplay::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_grid", m_grid);
}

void GridDebugDisplay::OnCreate() {
  // The switch is read here just once, so turning it on later doesn't bring back a display that
  // has removed itself.
  if (!*IsVisible) engine::Destroy(this);
}

void GridDebugDisplay::OnUpdate() {
  // Time is added up only while the display is visible, because the first test cuts the second one
  // off.
  if (!*IsVisible || (elapsed_ += engine::Time::Delta()) < REFRESH_TIME) return;
  elapsed_ = 0;
  UpdateGrid();
}

void GridDebugDisplay::UpdateGrid() {
  // Cleared before the test for the grid, so that no tiles of a grid that has gone are left.
  vacantTiles.clear();
  blockedTiles.clear();
  if (!m_grid) return;
  for (int y = 0; y < m_grid->GridSize().y; ++y)
    for (int x = 0; x < m_grid->GridSize().x; ++x)
      (m_grid->IsVacant({x, y}, int2::one) ? vacantTiles : blockedTiles).emplace_back(x, y);
}

void GridDebugDisplay::DrawOnCanvas(const engine::CanvasPaint& paint) {
  if (!*IsVisible || !m_grid) return;
  const engine::Vec2 size = m_grid->GridUnitSize() * 0.9f;
  const float line = size.x / 16;
  for (int2 tile : blockedTiles) {
    // From the centre of the tile to the corner where the rectangles start.
    const engine::Vec2 at = m_grid->GetLocalCenterPositionFromTilePosition(tile, int2::one) - size / 2;
    const engine::Rect sides[] = {{at.x, at.y, size.x, line},
                                  {at.x, at.y + size.y - line, size.x, line},
                                  {at.x, at.y, line, size.y},
                                  {at.x + size.x - line, at.y, line, size.y}};
    for (const engine::Rect& side : sides)
      paint.painter.DrawQuad(nullptr, side, {}, engine::Color{1, 0, 0, 1}, paint.map);
  }
}

// --- an item ---

void PlacematNpcViewModelDebug::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_npcTypeId", m_npcTypeId);
  f("m_uniqueNpcId", m_uniqueNpcId);
  f("m_pickUpAndStorageAllowed", m_pickUpAndStorageAllowed);
  f("m_blockedFromDropped", m_blockedFromDropped);
  f("m_npcFinishedStorageAnimation", m_npcFinishedStorageAnimation);
  f("m_isWalking", m_isWalking);
  f("m_direction", m_direction);
  f("m_earliestWalkTime", m_earliestWalkTime);
  f("m_shouldWave", m_shouldWave);
  f("m_placematPosition", m_placematPosition);
  f("m_isPickedUp", m_isPickedUp);
  f("m_triggerDestroy", m_triggerDestroy);
  f("m_timeTime", m_timeTime);
}

void PlacematNpcViewModelDebug::OnCreate() {
  // Looked up once, so this has to stand on or below the view when it is created.
  view_ = Object().GetInParents<PlacematNpcView>();
}

void PlacematNpcViewModelDebug::OnUpdate() {
  const IPlacematNpcViewModel* item = view_ ? view_->DebugViewModel() : nullptr;
  // Without an item the fields keep their last values.
  if (!item) return;
  m_npcTypeId = item->NpcTypeId();
  m_uniqueNpcId = item->UniqueNpcId();
  m_pickUpAndStorageAllowed = item->PickUpAndStorageEnabled();
  m_blockedFromDropped = item->BlockedFromDropping();
  m_npcFinishedStorageAnimation = item->NpcFinishedStorageAnimation();
  m_isWalking = item->IsWalking();
  m_direction = item->Direction();
  m_earliestWalkTime = item->EarliestWalkTime();
  // The field shows the hold on walking, which is not limited to waving.
  m_shouldWave = item->ShouldNotWalk();
  m_placematPosition = item->PlacematLocalPosition();
  m_isPickedUp = item->IsPickedUp();
  m_triggerDestroy = item->TriggerDestroy();
  // To be read beside m_earliestWalkTime: 104 there and 100 here mean four more seconds of rest.
  m_timeTime = static_cast<float>(engine::Time::Now());
}

}  // namespace game
