/*
 * Sets a Text to the localized words of the component's id, with its fields formatted into them.
 */
#include "foundation/TextWithFieldLocalizer.h"

#include "engine/canvas/Text.h"
#include "engine/machine/Format.h"
#include "foundation/Localization.h"
#include "foundation/LogIt.h"

namespace game {

ENGINE_COMPONENT(TextWithFieldLocalizer);

void TextWithFieldLocalizer::Fields(engine::Fields& f) {
  BaseLocalizer::Fields(f);
  f("fields", fields);
  f("m_text", m_text);
}

void TextWithFieldLocalizer::RefreshText() {
  // A text assigned in the data wins; otherwise the one on the same object is used.
  engine::Text* text = m_text ? m_text.Get() : Object().Get<engine::Text>();
  if (!text) return LogIt::Error(this, Object().Name() + " has no text to localize");
  text->SetText(engine::Format(Localization::GetText(Id()), {fields.begin(), fields.end()}));
}

}  // namespace game
