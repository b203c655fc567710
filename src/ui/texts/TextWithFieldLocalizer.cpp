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

std::string TextWithFieldLocalizer::FilledText() const {
  return engine::Format(Localization::GetText(Id()), {fields.begin(), fields.end()});
}

void TextWithFieldLocalizer::OnIdChanged() {
  // A text that needs more values than there are is no fault yet: they often follow the id.
  if (Object().IsActive() && !CanFill()) {
    StartRoutine(RefreshNextFrame());
  } else {
    RefreshText();
  }
}

bool TextWithFieldLocalizer::CanFill() const {
  try {
    FilledText();
    return true;
  } catch (const engine::DataError&) {
    return false;
  }
}

engine::Routine TextWithFieldLocalizer::RefreshNextFrame() {
  co_await engine::NextFrame();
  RefreshText();
}

void TextWithFieldLocalizer::RefreshText() {
  engine::Text* label = LabelOf(*this, m_text);
  if (!label)
    return engine::Log::Error("EmojiPopTextLocalizer is on this game object but it has no text component - " +
                              Object().Name());
  try {
    label->SetText(FilledText());
    DynamicTextScaleExtentions::UpdateTextScale(label);
  } catch (const engine::DataError& error) {
    // One faulty text must not keep the others from changing with the language.
    engine::Log::Error(ToText() + ": " + Id() + ": " + error.what());
  }
}

}  // namespace game
