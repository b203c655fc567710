/*
 * Draws a red frame around each footprint that the mat's ground reports as taken. The set is built
 * anew at each drawing, so the frames follow the items. The wish for it is read once, on creation,
 * and without it the component destroys itself.
 */
#include "village/placemat/GridDebugDisplay.h"

#include "engine/objects/World.h"
#include "engine/render/Painter.h"
#include "services/settings/AboutPopup.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {

ENGINE_COMPONENT(GridDebugDisplay);

void GridDebugDisplay::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_grid", m_grid);
}

void GridDebugDisplay::OnCreate() {
  if (!*AboutPopup::IsGridWanted) engine::Destroy(this);
}

void GridDebugDisplay::DrawOnCanvas(const engine::CanvasPaint& paint) {
  if (!m_grid) return;
  // A sixteenth of a tile's width, so 0.03125 for tiles of 0.5.
  const float line = m_grid->GridUnitSize().x / 16;
  const TileSet taken = m_grid->Ground().Taken();
  for (const Footprint& item : taken.Footprints()) {
    const engine::Vec2 size = m_grid->GridUnitSize() * engine::Vec2(item.size);
    // The grid gives the centre of the footprint, while the quads start at a corner, hence half
    // the size is taken off.
    const engine::Vec2 at = m_grid->GetLocalCenterPositionFromTilePosition(item.anchor, item.size) - size / 2;
    const engine::Rect sides[] = {{at.x, at.y, size.x, line},
                                  {at.x, at.y + size.y - line, size.x, line},
                                  {at.x, at.y, line, size.y},
                                  {at.x + size.x - line, at.y, line, size.y}};
    for (const engine::Rect& side : sides)
      paint.painter.DrawQuad(nullptr, side, {}, engine::Color{1, 0, 0, 1}, paint.map);
  }
}

}  // namespace game
