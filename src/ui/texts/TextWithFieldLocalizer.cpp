#include "ui/texts/TextWithFieldLocalizer.h"

#include "engine/base/Log.h"
#include "engine/canvas/Text.h"
#include "foundation/texts/Localization.h"
#include "ui/texts/DynamicTextScaleExtentions.h"

namespace game {

ENGINE_COMPONENT(TextWithFieldLocalizer);

void TextWithFieldLocalizer::Fields(engine::Fields& f) {
  BaseLocalizer::Fields(f);
  f("fields", fields);
  f("m_text", m_text);
}

void TextWithFieldLocalizer::RefreshText() {
  engine::Text* label = LabelOf(*this, m_text);
  if (!label)
    return engine::Log::Error("EmojiPopTextLocalizer is on this game object but it has no text component - " +
                              Object().Name());
  try {
    label->SetText(engine::Format(Localization::GetText(Id()), {fields.begin(), fields.end()}));
    DynamicTextScaleExtentions::UpdateTextScale(label);
  } catch (const engine::DataError& error) {
    // One faulty text must not keep the others from changing with the language.
    engine::Log::Error(ToText() + ": " + Id() + ": " + error.what());
  }
}

}  // namespace game
