/*
 * Switches a loading sign by a bool parameter of the animator on its object. The state lives in
 * the animator alone: SetIsOn writes it and IsOn reads it back, both by way of FindAnimator.
 */
#include "ui/menus/LoadingBubbles.h"

#include "foundation/logging/LogIt.h"

namespace game {

ENGINE_COMPONENT(LoadingBubbles);

void LoadingBubbles::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_displayLoadingAnimBool", m_displayLoadingAnimBool);
}

engine::Animator* LoadingBubbles::FindAnimator() const {
  auto* animator = Object().Get<engine::Animator>();
  if (!animator) LogIt::Error(this, "null m_animator");
  if (m_displayLoadingAnimBool.empty()) LogIt::Error(this, "null m_displayLoadingAnimBool");
  // An empty parameter name is answered like a missing animator, so callers have a single null to
  // check.
  return m_displayLoadingAnimBool.empty() ? nullptr : animator;
}

bool LoadingBubbles::IsOn() const {
  if (const engine::Animator* animator = FindAnimator()) return animator->GetBool(m_displayLoadingAnimBool);
  LogIt::Error(this, "Unable to get m_animator or m_displayLoadingAnimBool");
  return false;
}

void LoadingBubbles::SetIsOn(bool on) {
  if (engine::Animator* animator = FindAnimator()) return animator->SetBool(m_displayLoadingAnimBool, on);
  LogIt::Error(this, "Unable to set m_animator or m_displayLoadingAnimBool");
}

}  // namespace game
