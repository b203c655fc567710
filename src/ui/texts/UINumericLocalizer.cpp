/*
 * Writes a number to a label in the form Localization gives it. Both setters store their value
 * first and then redraw from the fields, as do the start and a change of language.
 */
#include "ui/texts/UINumericLocalizer.h"

#include "engine/canvas/Text.h"
#include "foundation/texts/Localization.h"
#include "ui/texts/BaseLocalizer.h"

namespace game {

ENGINE_COMPONENT(UINumericLocalizer);

void UINumericLocalizer::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_number", m_number);
  f("m_numberOfDecimalPlaces", m_numberOfDecimalPlaces);
  f("m_text", m_text);
}

void UINumericLocalizer::SetNumber(float number) {
  m_number = number;
  RefreshText();
}

void UINumericLocalizer::SetNumberOfDecimalPlaces(int count) {
  m_numberOfDecimalPlaces = count;
  RefreshText();
}

void UINumericLocalizer::OnStart() {
  Localization::LanguageChangeEvent.Add(this, &UINumericLocalizer::RefreshText);
  RefreshText();
}

void UINumericLocalizer::RefreshText() {
  // Two decimal places ask for "N2". Without a label the number is still kept for a later refresh.
  if (engine::Text* label = ExpectLabel(*this, m_text))
    label->SetText(Localization::ConvertFloat(m_number, "N" + std::to_string(m_numberOfDecimalPlaces)));
}

}  // namespace game
