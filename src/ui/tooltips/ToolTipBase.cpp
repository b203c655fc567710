/*
 * Opens a tooltip at a place, shifts it into the safe area of its canvas, and lets a routine lift
 * and fade it. OpenAt sets alpha, position and ending time before it starts Cycle, which changes
 * alpha and position step by step from there.
 */
#include "ui/tooltips/ToolTipBase.h"

#include <algorithm>

#include "engine/canvas/Canvas.h"
#include "engine/objects/Methods.h"
#include "engine/objects/World.h"
#include "ui/popups/NewPopupService.h"

namespace game {

using engine::Time;
using engine::Vec2;
using engine::Vec3;

ENGINE_COMPONENT(ToolTipBase);

namespace {

// Null too while it is leaving.
IPopup* OpenPopup() {
  const IPopupService* popups = NewPopupService::Instance();
  IPopup* popup = popups ? popups->ActivePopup() : nullptr;
  return popup && popup->IsOn() ? popup : nullptr;
}

}  // namespace

void ToolTipBase::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("parentCanvasGroup", parentCanvasGroup);
  f("lifetime", lifetime);
  f("range", range);
  f("useLocalSpace", useLocalSpace);
  f("tail", tail);
}

void ToolTipBase::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("Preview", &ToolTipBase::Open);
}

void ToolTipBase::Open() {
  OpenAt(useLocalSpace ? GetTransform().LocalPosition() : GetTransform().Position());
}

void ToolTipBase::OpenAt(Vec3 startPosition) {
  // A run still under way would otherwise lift and fade the tooltip along with the new one.
  cycle_.Stop();
  if (parentCanvasGroup) parentCanvasGroup->SetAlpha(1);
  if (useLocalSpace) {
    GetTransform().SetLocalPosition(startPosition);
  } else {
    GetTransform().SetPosition(startPosition);
  }
  KeepOnScreen();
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
  constexpr float kMargin = 16;
  const engine::Rect screen = canvas->SafeArea(), own = rect.LocalRect();
  // Leaves room for the rise: with the screen's top at 500, the tooltip's own at 50 and a range of
  // 100, y is at most 334, and the top ends at 484.
  const Vec2 most = screen.Max() - own.Max() - Vec2(kMargin, kMargin + range);
  const Vec2 wanted = GetTransform().LocalPosition();
  // The left limit is applied last, so it wins when the tooltip is too wide for both.
  const Vec2 place{std::max(screen.x - own.x + kMargin, std::min(wanted.x, most.x)),
                   std::min(wanted.y, most.y)};
  GetTransform().SetLocalPosition({place, GetTransform().LocalPosition().z});
  if (!tail) return;
  // From below its target it would point away.
  tail->Object().SetActive(place.y == wanted.y);
  // The tail makes up for the shift: moved 30 to the left, it goes 30 to the right, but at most 80
  // for widths of 200 and 20. The limit can't be negative, as clamp needs its bounds in order.
  const float reach = std::max(own.width / 2 - tail->Width(), 0.0f);
  tail->SetAnchoredPosition({std::clamp(wanted.x - place.x, -reach, reach), tail->AnchoredPosition().y});
}

engine::Routine ToolTipBase::Cycle() {
  const IPopup* const popup = OpenPopup();  // Is only compared.
  while (Time::Now() <= m_ending && OpenPopup() == popup) {
    // The frame's share of the lifetime: 0.5 of 2 seconds takes 0.25 off the alpha and adds 25 of
    // 100 units of height.
    const float passed = Time::Delta() / lifetime;
    if (parentCanvasGroup) parentCanvasGroup->SetAlpha(parentCanvasGroup->Alpha() - passed);
    GetTransform().SetLocalPosition(GetTransform().LocalPosition() + Vec3(0, range * passed));
    OnTic();
    co_await engine::EndOfFrame();
  }
  // A popup can end the loop while the tooltip is still half visible.
  if (parentCanvasGroup) parentCanvasGroup->SetAlpha(0);
}

void ToolTipBase::Clean() {
  OnOpen.Clear();
  OnTic.Clear();
  OnClean();
}

}  // namespace game
