/*
 * Writes a number that grows with the time since the component was enabled, and the target itself
 * once the duration is over or counting is off.
 */
#include "ui/meters/CountUpText.h"

#include "engine/objects/Time.h"
#include "foundation/texts/Localization.h"

namespace game {

ENGINE_COMPONENT(CountUpText);

void CountUpText::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_targetValue", m_targetValue);
  f("m_duration", m_duration);
  f("m_counting", m_counting);
}

void CountUpText::SetTargetValue(int targetValue) {
  // The clock isn't restarted here: a target set after the duration has passed is shown in full.
  m_targetValue = targetValue;
  m_counting = true;
}

void CountUpText::OnEnable() {
  m_startTime = engine::Time::Now();
  Show(0);
}

void CountUpText::OnUpdate() {
  const double passed = engine::Time::Now() - m_startTime;
  // With 999 and 1 second, 0.25 seconds give 249, cut down from 249.75. A duration of 0 never gets
  // to the division.
  Show(m_counting && passed < m_duration ? static_cast<int>(m_targetValue * passed / m_duration)
                                         : m_targetValue);
}

void CountUpText::Show(int value) {
  if (m_text) m_text->SetText(Localization::ConvertFloat(value, "N0"));
}

}  // namespace game
