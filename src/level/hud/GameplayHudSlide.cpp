/*
 * Moves parts of the HUD in and out through a bool of their animators. The two events are static,
 * so one call reaches each enabled part without knowing it.
 */
#include "level/hud/GameplayHudSlide.h"

#include "engine/animation/Animator.h"
#include "engine/objects/GameObject.h"
#include "foundation/logging/LogIt.h"

namespace game {

ENGINE_COMPONENT(GameplayHudSlide);

void GameplayHudSlide::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_slideAnimation", m_slideAnimation);
  f("m_animBoolName", m_animBoolName);
  f("m_animValueToSlideOut", m_animValueToSlideOut);
}

void GameplayHudSlide::OnEnable() {
  SlideInEvent.Add(this, &GameplayHudSlide::OnSlideIn);
  SlideOutEvent.Add(this, &GameplayHudSlide::OnSlideOut);
}

// The events outlive the component, so what OnEnable added has to come off here.
void GameplayHudSlide::OnDisable() {
  SlideInEvent.Remove(this, &GameplayHudSlide::OnSlideIn);
  SlideOutEvent.Remove(this, &GameplayHudSlide::OnSlideOut);
}

void GameplayHudSlide::Slide(bool value) {
  if (!m_slideAnimation) return LogIt::Error(this, "m_slideAnimation cannot be null");
  // By default "SlideOut" becomes true on the way out and false on the way in.
  m_slideAnimation->SetBool(m_animBoolName, value);
}

}  // namespace game
