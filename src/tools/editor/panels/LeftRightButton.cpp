/*
 * Keeps a direction flag and mirrors a picture to match it; a click with the left or right mouse
 * button turns both round.
 */
#include "tools/editor/panels/LeftRightButton.h"

#include <cmath>

#include "engine/canvas/ImageView.h"

namespace game {

ENGINE_COMPONENT(LeftRightButton);

void LeftRightButton::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("image", image);
  f("m_isRight", m_isRight);
}

void LeftRightButton::SetIsRight(bool isRight) {
  if (std::exchange(m_isRight, isRight) != isRight) DirectionChangedEvent(isRight);
  // The sign is set, not toggled, so a repeated call changes nothing: for right, an x of -2
  // becomes 2 and then stays 2.
  engine::Vec2 scale = image->GetTransform().LocalScale();
  image->GetTransform().SetLocalScale({std::copysign(scale.x, m_isRight ? 1.0f : -1.0f), scale.y});
}

void LeftRightButton::OnPointerClick(const engine::PointerEvent& event) {
  if (event.button == engine::MouseButton::Left || event.button == engine::MouseButton::Right)
    SetIsRight(!m_isRight);
}

}  // namespace game
