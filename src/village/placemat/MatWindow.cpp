/*
 * Relates parts of the screen, from 0 to 1 on each axis, to places on the mat, and scrolls
 * sideways to a given place. The path goes through the canvas into the world and then into the
 * space of the items' parent.
 */
#include "village/placemat/MatWindow.h"

#include "engine/animation/Tween.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Screen.h"
#include "engine/canvas/ScrollView.h"
#include "village/placemat/PlacematViewModel.h"

namespace game {
namespace {

// The mat has to stand under a canvas, since the result is dereferenced.
const engine::Canvas& CanvasOf(const PlacematViewModel& mat) {
  return *mat.Object().GetInParents<engine::Canvas>();
}

}  // namespace

engine::Vec2 MatWindow::PlaceAt(engine::Vec2 part) const {
  return mat_.NpcParentTransform().ToLocal(CanvasOf(mat_).ScreenToWorld(engine::Screen::Size() * part));
}

int2 MatWindow::TileAt(engine::Vec2 part, int2 size) const {
  return mat_.GetTilePositionFromLocalPosition(PlaceAt(part), size);
}

void MatWindow::BringIntoView(engine::Vec2 localPosition) const {
  constexpr float kLeast = 0.24f, kMost = 0.78f;  // Between the columns of the hub.
  const engine::Vec3 place = mat_.NpcParentTransform().ToWorld(localPosition);
  const float x = CanvasOf(mat_).WorldToScreen(place).x / engine::Screen::Size().x;
  // What is already in view causes no scrolling.
  if (kLeast <= x && x <= kMost) return;
  engine::ScrollView& scroll = *mat_.ScrollRect();
  // Local x 0 is the middle, 0.5. With a range of 1000, x 250 gives 0.75. The lower limit of 1
  // avoids dividing by zero when there is nothing to scroll, and places near the ends are clamped.
  const float end = 0.5f + localPosition.x / std::max(scroll.Range().x, 1.0f);
  scroll.StopMoving();
  engine::ScrollTo(scroll, {engine::Clamp01(end), engine::kKeep}, 1);
}

}  // namespace game
