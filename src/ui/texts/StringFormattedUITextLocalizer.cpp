/*
 * Puts the localized words of an id into a format and shows the result on a label. SetFormat
 * redraws at once, but only for a format that differs.
 */
#include "ui/texts/StringFormattedUITextLocalizer.h"

#include "engine/base/Log.h"
#include "engine/canvas/Text.h"
#include "foundation/texts/Localization.h"

namespace game {

ENGINE_COMPONENT(StringFormattedUITextLocalizer);

void StringFormattedUITextLocalizer::Fields(engine::Fields& f) {
  BaseLocalizer::Fields(f);
  f("m_allCaps", m_allCaps);
  f("m_text", m_text);
  f("m_format", m_format);
}

void StringFormattedUITextLocalizer::SetFormat(const std::string& format) {
  if (format == m_format) return;
  m_format = format;
  RefreshText();
}

void StringFormattedUITextLocalizer::RefreshText() {
  engine::Text* label = ExpectLabel(*this, m_text);
  if (!label) return;
  std::string words;
  try {
    // When this throws, words stays empty, so the label is cleared.
    words = engine::Format(m_format, Localization::GetText(Id()));
  } catch (const engine::DataError&) {
    engine::Log::Warning("StringFormattedUITextLocalizer: invalid format! Setting localized text to empty: " +
                         Object().Name());
  }
  // Capitals come last, so the format's own letters are raised too.
  label->SetText(m_allCaps ? engine::ToUpper(words) : words);
}

}  // namespace game
