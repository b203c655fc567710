#include "foundation/objects/RendererExtensions.h"

#include <algorithm>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Screen.h"

namespace game {
namespace {

auto CountVisibleCorners(engine::RectTransform& rect) {
  engine::Vec2 size = engine::Screen::Size();
  return std::ranges::count_if(rect.WorldCorners(), [&](engine::Vec3 corner) {
    return engine::Rect{0, 0, size.x, size.y}.Contains(rect.GetCanvas()->WorldToScreen(corner));
  });
}

}  // namespace

bool IsVisible(engine::RectTransform& rectTransform) {
  return CountVisibleCorners(rectTransform) > 0;
}
bool IsFullyVisible(engine::RectTransform& rectTransform) {
  return CountVisibleCorners(rectTransform) == 4;
}

}  // namespace game
