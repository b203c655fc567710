/*
 * Refreshes a localized text on three occasions: at the start, on a new id and on a change of
 * language. Derived classes supply RefreshText and can use LabelOf or ExpectLabel to find the text
 * to fill.
 */
#include "ui/texts/BaseLocalizer.h"

#include "engine/base/Log.h"
#include "engine/canvas/Text.h"
#include "foundation/texts/Localization.h"

namespace game {

void BaseLocalizer::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_id", m_id);
}

void BaseLocalizer::SetId(std::string id) {
  m_id = std::move(id);
  // Runs even if the id is the same as before, and may come ahead of OnStart.
  OnIdChanged();
}

void BaseLocalizer::OnStart() {
  Localization::LanguageChangeEvent.Add(this, &BaseLocalizer::OnLanguageChanged);
  RefreshText();
}

engine::Text* LabelOf(const engine::Component& localizer, const engine::Ref<engine::Text>& authored) {
  return authored ? authored.Get() : localizer.Object().Get<engine::Text>();
}

engine::Text* ExpectLabel(const engine::Component& localizer, const engine::Ref<engine::Text>& authored) {
  engine::Text* label = LabelOf(localizer, authored);
  // The parent is named in the warning to help find the object; one at the top of the scene has
  // none.
  const engine::GameObject* parent = localizer.Object().Parent();
  if (!label)
    engine::Log::Warning(localizer.ToText() +
                         " has no text to fill. Parent: " + (parent ? parent->Name() : "null"));
  return label;
}

}  // namespace game
