/*
 * Shows messages in a fixed set of text lines, where each new one moves the others up and pushes
 * out the topmost.
 */
#include "tools/eventseditor/EventsEditorMessages.h"

#include "engine/canvas/Text.h"

namespace game {

ENGINE_COMPONENT(EventsEditorMessages);

void EventsEditorMessages::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("lines", lines_);
  f("newsColor", newsColor_);
  f("failureColor", failureColor_);
}

void EventsEditorMessages::Add(const std::string& text, engine::Color color) {
  constexpr float kOlderAlpha = 0.55f;
  if (lines_.empty()) return;
  // Runs from the top down, so that each text is copied before it is overwritten. The colour moves
  // along, only fainter, so an old failure still differs from news.
  for (std::size_t i = 1; i < lines_.size(); ++i) {
    engine::Color older = lines_[i]->GetColor();
    older.a = kOlderAlpha;
    lines_[i - 1]->SetText(lines_[i]->GetText());
    lines_[i - 1]->SetColor(older);
  }
  lines_.back()->SetText(text);
  lines_.back()->SetColor(color);
}

}  // namespace game
