/*
 * Shows a tooltip that fades out while it moves along its y axis. OpenAt places it, pulls it back
 * inside the screen and starts Cycle, which lowers the alpha and shifts the position frame by
 * frame until m_ending. Opening it again stops the running Cycle first, so two of them don't move
 * the same object.
 */
#include "ui/ToolTipBase.h"

#include <algorithm>

#include "engine/canvas/Canvas.h"
#include "engine/objects/Methods.h"
#include "engine/objects/World.h"

namespace game {

using engine::Time;
using engine::Vec3;

ENGINE_COMPONENT(ToolTipBase);

void ToolTipBase::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("parentCanvasGroup", parentCanvasGroup);
  f("lifetime", lifetime);
  f("range", range);
  f("useLocalSpace", useLocalSpace);
}

void ToolTipBase::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("Preview", &ToolTipBase::Open);
}

void ToolTipBase::Open() {
  OpenAt(useLocalSpace ? GetTransform().LocalPosition() : GetTransform().Position());
}

void ToolTipBase::OpenAt(Vec3 startPosition) {
  cycle_.Stop();
  if (parentCanvasGroup) parentCanvasGroup->SetAlpha(1);
  if (useLocalSpace) {
    GetTransform().SetLocalPosition(startPosition);
  } else {
    GetTransform().SetPosition(startPosition);
  }
  KeepOnScreen();
  // Cycle reads this as its end, so it is set before the routine starts.
  m_ending = Time::Now() + lifetime;
  cycle_ = StartRoutine(Cycle());
  OnOpen();
}

void ToolTipBase::KeepOnScreen() {
  auto& rect = engine::RectTransform::Of(Object());
  engine::Canvas* canvas = rect.GetCanvas();
  if (!canvas) return;
  // It may have got another text just now.
  engine::Canvas::UpdateLayouts();
  engine::Rect screen = canvas->SafeArea(), own = rect.LocalRect();
  Vec3 place = GetTransform().LocalPosition();
  constexpr float kMargin = 16;
  // own.x is the left edge seen from the pivot. A screen from 0 to 1000 and a tooltip 200 wide
  // with own.x = -100 give least = 116 and most = 884.
  const float least = screen.x + kMargin - own.x,
              most = screen.x + screen.width - kMargin - own.x - own.width;
  // A tooltip too wide for the screen makes most smaller than least; least then wins and the left
  // edge stays visible.
  place.x = std::max(least, std::min(place.x, most));
  GetTransform().SetLocalPosition(place);
}

engine::Routine ToolTipBase::Cycle() {
  while (Time::Now() <= m_ending) {
    // The share of the lifetime this frame takes: 0.1 s of 2 s is 0.05, so the alpha drops by 0.05
    // and the tooltip moves by range * 0.05.
    const float passed = Time::Delta() / lifetime;
    if (parentCanvasGroup) parentCanvasGroup->SetAlpha(parentCanvasGroup->Alpha() - passed);
    GetTransform().SetLocalPosition(GetTransform().LocalPosition() + Vec3(0, range * passed));
    OnTic();
    co_await engine::EndOfFrame();
  }
  if (parentCanvasGroup) parentCanvasGroup->SetAlpha(0);
}

void ToolTipBase::Clean() {
  OnOpen.Clear();
  OnTic.Clear();
  OnClean();
}

}  // namespace game
