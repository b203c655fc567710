/*
 * Counts time up from below zero and has the text fitted whenever the count passes it.
 */
#include "ui/texts/DynamicTextThrottler.h"

#include "engine/objects/Time.h"
#include "ui/texts/DynamicTextScaleExtentions.h"

namespace game {

ENGINE_COMPONENT(DynamicTextThrottler);

void DynamicTextThrottler::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_updateFrequency", m_updateFrequency);
}

void DynamicTextThrottler::UpdateText(std::string_view text) {
  DynamicTextScaleExtentions::UpdateText(m_myText.Get(), text);
}

void DynamicTextThrottler::UpdateTextScale() {
  DynamicTextScaleExtentions::UpdateTextScale(m_myText.Get());
}

void DynamicTextThrottler::OnUpdate() {
  if (m_updateFrequency > 0) m_nextCheck += engine::Time::Delta();
  // The count starts at 1, so the first update always fits the text.
  if (m_nextCheck <= 0) return;
  UpdateTextScale();
  // A frequency of 2 sets -2, which takes about two seconds to pass zero. With 0 the count stays
  // at zero for good, and with -1 it becomes 1, which is due again in the next frame.
  m_nextCheck = -m_updateFrequency;
}

}  // namespace game
