/*
 * Keeps a bounded number in step with a text field and two buttons. Clicks and typed text all go
 * through SetValue, which clamps, announces a real change and rewrites the field.
 */
#include "tools/editor/panels/BubbleCounter.h"

#include <algorithm>

#include "engine/canvas/Button.h"
#include "engine/canvas/InputField.h"
#include "engine/data/Format.h"

namespace game {

ENGINE_COMPONENT(BubbleCounter);

void BubbleCounter::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("valueInputField", valueInputField);
  f("plusButton", plusButton);
  f("minusButton", minusButton);
  f("m_value", m_value);
}

void BubbleCounter::OnEnable() {
  plusButton->Clicked.Add(this, &BubbleCounter::Increase);
  minusButton->Clicked.Add(this, &BubbleCounter::Decrease);
  valueInputField->EditEnded.Add(this, &BubbleCounter::OnEditEnded);
}

void BubbleCounter::OnDisable() {
  // A button or the field may already be gone when this runs, so each reference is tested first.
  if (plusButton) plusButton->Clicked.Remove(this, &BubbleCounter::Increase);
  if (minusButton) minusButton->Clicked.Remove(this, &BubbleCounter::Decrease);
  if (valueInputField) valueInputField->EditEnded.Remove(this, &BubbleCounter::OnEditEnded);
}

void BubbleCounter::SetValue(int value) {
  // Plus at 32767 asks for 32768 and is clamped back, so no change is announced; minus at 0
  // likewise stays at 0.
  value = std::clamp<int>(value, 0, INT16_MAX);
  if (std::exchange(m_value, value) != value) ValueChanged(value);
  // Runs even without a change, so that text such as abc gives way to the current number. Reading
  // m_value also shows the right number if a handler of ValueChanged has set another.
  valueInputField->SetText(std::to_string(m_value));
}

void BubbleCounter::OnEditEnded(const std::string& text) {
  SetValue(engine::ParseInt(text).value_or(m_value));
}

}  // namespace game
