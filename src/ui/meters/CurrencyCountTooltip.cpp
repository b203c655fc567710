/*
 * Shows a gain as a pooled label for a set time and then reports that it is done. InitTooltip
 * writes the text and starts the routine that moves and fades it; the owner takes it back on
 * DoneTooltip.
 */
#include "ui/meters/CurrencyCountTooltip.h"

#include "engine/animation/Easing.h"
#include "engine/objects/Time.h"
#include "foundation/texts/Localization.h"

namespace game {

ENGINE_COMPONENT(CurrencyCountTooltip);

void CurrencyCountTooltip::Fields(engine::Fields& f) {
  BasePoolable::Fields(f);
  f("m_numberText", m_numberText);
  f("m_canvasGroup", m_canvasGroup);
  f("m_canvas", m_canvas);
  f("m_delay", m_delay);
  f("m_moveSize", m_moveSize);
  f("m_isMoving", m_isMoving);
  f("m_isFading", m_isFading);
}

void CurrencyCountTooltip::InitTooltip(int value) {
  if (m_canvas) m_canvas->SetOverrideSorting(true);
  if (m_numberText) m_numberText->SetText("+" + Localization::ConvertFloat(value, "N0"));
  StartRoutine(Live());
}

engine::Routine CurrencyCountTooltip::Live() {
  for (float passed = 0; passed < m_delay; passed += engine::Time::Delta()) {
    // Fades slowly at first: halfway through, 0.5 cubed is 0.125, which leaves an alpha of 0.875.
    if (m_isFading && m_canvasGroup)
      m_canvasGroup->SetAlpha(1 - Eased(engine::Ease::InCubic, passed / m_delay));
    co_await engine::NextFrame();
    if (m_isMoving)
      GetTransform().SetLocalPosition(GetTransform().LocalPosition() +
                                      engine::Vec3(0, m_moveSize * engine::Time::Delta()));
  }
  DoneTooltip(*this);
}

void CurrencyCountTooltip::OnDespawn() {
  // The next user of this pooled label adds its own handler; an old one left here would be called
  // as well.
  DoneTooltip.Clear();
  StopAllRoutines();
}

}  // namespace game
