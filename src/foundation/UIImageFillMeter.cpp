/*
 * Moves a shown amount towards a target a little each frame, or at once where no transition is
 * wanted.
 */
#include "foundation/UIImageFillMeter.h"

#include "engine/objects/Time.h"

namespace game {

ENGINE_COMPONENT(UIImageFillMeter);

void UIImageFillMeter::SetFillAmount(float value) {
  // Recomputing the speed for an unchanged target would slow the bar as the gap shrinks.
  if (value == m_fillAmount) return;
  m_fillAmount = value;
  if (!hasTransitionEffect || transitionDuration <= 0) return Show(value);
  // From 0.2 to 0.8 in 0.5 seconds gives 1.2 a second.
  m_increment = (value - m_pseudoAmount) / transitionDuration;
}

void UIImageFillMeter::SetInitialValue(float value) {
  // Set first, since Show stops at the target.
  m_fillAmount = value;
  Show(value);
}

void UIImageFillMeter::OnUpdate() {
  if (m_pseudoAmount != m_fillAmount) Show(m_pseudoAmount + m_increment * engine::Time::Delta());
}

void UIImageFillMeter::Show(float amount) {
  m_pseudoAmount = amount >= m_pseudoAmount ? std::min(amount, m_fillAmount) : std::max(amount, m_fillAmount);
  if (m_image) m_image->SetFillAmount(m_pseudoAmount);
}

void UIImageFillMeter::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_image", m_image);
  f("hasTransitionEffect", hasTransitionEffect);
  f("transitionDuration", transitionDuration);
}

}  // namespace game
