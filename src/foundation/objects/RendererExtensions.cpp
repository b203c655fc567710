/*
 * Projects the corners of a rectangle onto the screen and counts those inside; both tests only
 * read that count.
 */
#include "foundation/objects/RendererExtensions.h"

#include <algorithm>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Screen.h"

namespace game {
namespace {

std::ptrdiff_t CountVisibleCorners(engine::RectTransform& rect) {
  auto* canvas = rect.GetCanvas();
  // Without a canvas nothing can be projected, and a count of 0 makes both tests false.
  if (!canvas) return 0;
  engine::Vec2 size = engine::Screen::Size();
  return std::ranges::count_if(rect.WorldCorners(), [&](engine::Vec3 corner) {
    return engine::Rect{0, 0, size.x, size.y}.Contains(canvas->WorldToScreen(corner));
  });
}

}  // namespace

bool IsVisibleFrom(engine::RectTransform& rectTransform) {
  return CountVisibleCorners(rectTransform) > 0;
}
bool IsFullyVisibleFrom(engine::RectTransform& rectTransform) {
  // If two corners lie left of the screen and two on it, the count is 2: visible, but not fully.
  return CountVisibleCorners(rectTransform) == 4;
}

}  // namespace game
