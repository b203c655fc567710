/*
 * Writes the translated words of the id to the label that text() finds, or does nothing without
 * one.
 */
#include "ui/texts/UITextLocalizer.h"

#include "engine/canvas/Text.h"
#include "foundation/texts/Localization.h"

namespace game {

ENGINE_COMPONENT(UITextLocalizer);

void UITextLocalizer::Fields(engine::Fields& f) {
  BaseLocalizer::Fields(f);
  f("m_allCaps", m_allCaps);
  f("m_text", m_text);
}

void UITextLocalizer::RefreshText() {
  engine::Text* label = text();
  if (!label) return;
  const std::string words = Localization::GetText(Id());
  // Only the shown copy is capitalized.
  label->SetText(m_allCaps ? engine::ToUpper(words) : words);
}

}  // namespace game
