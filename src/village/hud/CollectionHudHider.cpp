/*
 * Slides the groups of buttons off their edges and fades the canvas groups while the player drags
 * or holds something in the village, then brings them back after a pause. OnStart records two
 * positions for each button, in place and moved out. The pointer and drag handlers only note
 * state; OnUpdate weighs it each frame and has AnimationUpdate move everything by the one shared
 * fraction away_. Covered tells which parts of the screen the buttons take up at the moment.
 */
#include "village/hud/CollectionHudHider.h"

#include <cmath>
#include <utility>

#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/RectTransform.h"
#include "engine/objects/Methods.h"
#include "engine/objects/Time.h"
#include "village/placemat/PlacematNpcView.h"

namespace game {

ENGINE_COMPONENT(CollectionHudHider);

void CollectionHudHider::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_topHud", m_topHud);
  f("m_bottomHud", m_bottomHud);
  f("m_leftHud", m_leftHud);
  f("m_rightHud", m_rightHud);
  f("m_canvasGroups", m_canvasGroups);
  f("m_moveBy", m_moveBy);
  f("m_lerpFactor", m_lerpFactor);
  f("m_noInputDurationThreshold", m_noInputDurationThreshold);
  f("m_holdTreshold", m_holdTreshold);
}

void CollectionHudHider::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("BeginDragOfCollectionScreen", &CollectionHudHider::BeginDragOfCollectionScreen);
  m("EndDragOfCollectionScreen", &CollectionHudHider::EndDragOfCollectionScreen);
  m("OnPointerDown", &CollectionHudHider::OnPointerDown);
  m("OnPointerUp", &CollectionHudHider::OnPointerUp);
}

void CollectionHudHider::OnStart() {
  // The position found at the start counts as in place. With a m_moveBy of 235, a button of the
  // top group at y = -40 gets y = 195 as its outer place.
  const auto add = [this](const Group& group, engine::Vec2 outward) {
    for (const auto& rect : group)
      if (rect)
        elements_.push_back({rect, rect->AnchoredPosition(), rect->AnchoredPosition() + outward * m_moveBy});
  };
  add(m_topHud, {0, 1});
  add(m_bottomHud, {0, -1});
  add(m_leftHud, {-1, 0});
  add(m_rightHud, {1, 0});
  structures_ = 0;
}

void CollectionHudHider::OnPointerDown() {
  m_pointerDownTime = engine::Time::Real();
}

void CollectionHudHider::OnUpdate() {
  const double now = engine::Time::Real();
  // A tap shorter than the threshold never counts as holding, so the buttons don't twitch at each
  // touch. With 0.25, a press at 10.0 counts from 10.25 on.
  const bool isHeld = m_pointerDownTime && now - *m_pointerDownTime >= m_holdTreshold;
  const bool noInput =
      !isHeld && !m_isCollectionScreenBeingDragged && !PlacematNpcView::IsAnyNpcBeingDragged();
  // Set only in the frame where input stops. Let go at 12.0 with a threshold of 1, the buttons
  // start back at 13.0; input before that hides them further and starts the wait over at its end.
  if (noInput && !m_noInput) returnTime_ = now + m_noInputDurationThreshold;
  m_noInput = noInput;
  AnimationUpdate((noInput && now >= returnTime_) || *IsForceActive);
}

std::vector<engine::Rect> CollectionHudHider::Covered() {
  // seen_ holds bare pointers, so it must be gathered again before use once objects have changed.
  // The rectangles are worked out at each call, as the buttons move without any such change.
  if (std::exchange(structures_, engine::GameObject::Structures()) != engine::GameObject::Structures()) {
    seen_.clear();
    for (const Element& element : elements_)
      if (element.rect && element.rect->Object().IsActive())
        element.rect->Object().Collect(seen_, engine::Inactive::Skip);
  }
  std::vector<engine::Rect> covered;
  for (const engine::Graphic* graphic : seen_) covered.push_back(graphic->GetRect().OnScreen());
  return covered;
}

void CollectionHudHider::AnimationUpdate(bool isOn) {
  const float target = isOn ? 0 : 1;
  if (away_ == target) return;
  // Covers a share of the remaining way: at 0.016 s and a factor of 10, away_ goes from 0 to 0.16,
  // then to 0.2944. The clamp keeps a long frame from overshooting; 0.2 s would give 2 and is held
  // at 1.
  away_ += (target - away_) * engine::Clamp01(engine::Time::Delta() * m_lerpFactor);
  // Within a fraction of a pixel it has arrived, and costs nothing more.
  if (std::abs(target - away_) < 0.001f) away_ = target;
  for (const Element& element : elements_)
    if (element.rect) element.rect->SetAnchoredPosition(engine::Lerp(element.in, element.out, away_));
  for (const auto& group : m_canvasGroups)
    if (group) group->SetAlpha(1 - away_);
}

}  // namespace game
