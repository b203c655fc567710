#include "engine/canvas/Overlay.h"

#include <algorithm>
#include <utility>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Screen.h"

namespace engine {

bool Overlay::IsOpen() const {
  return part && part->IsActiveSelf();
}

void Overlay::Open() {
  if (!part) return;
  part->SetActive(true);
  Canvas::Raise(*part, Canvas::kAboveAll + 1);
}

void Overlay::Close() {
  if (!IsOpen()) return;
  RectTransform& rect = RectTransform::Of(*part);
  rect.SetAnchoredPosition(rect.AnchoredPosition() - std::exchange(moved_, {}));
  part->SetActive(false);
}

void Overlay::KeepInView() {
  if (!IsOpen()) return;
  Canvas::UpdateLayouts();
  RectTransform& rect = RectTransform::Of(*part);
  const Rect& safe = Screen::SafeArea();
  Rect place = rect.OnScreen();
  Vec2 least = safe.Min() - place.Min(), most = safe.Max() - place.Max();
  // Where there is no room for all, its upper left is seen.
  Vec2 way{std::max(std::min(0.0f, most.x), least.x), std::min(std::max(0.0f, least.y), most.y)};
  way = way / rect.GetCanvas()->ScaleFactor();
  moved_ += way;
  rect.SetAnchoredPosition(rect.AnchoredPosition() + way);
}

}  // namespace engine
