/*
 * Calls the subclass's RefreshText on start, on a new id and on each change of language, and stops
 * listening when destroyed.
 */
#include "foundation/BaseLocalizer.h"

#include "foundation/Localization.h"

namespace game {

void BaseLocalizer::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_id", m_id);
}

void BaseLocalizer::SetId(std::string id) {
  m_id = std::move(id);
  RefreshText();
}

void BaseLocalizer::OnStart() {
  Localization::LanguageChangeEvent.Add(this, &BaseLocalizer::RefreshText);
  RefreshText();
}

void BaseLocalizer::OnDestroy() {
  Localization::LanguageChangeEvent.Remove(this, &BaseLocalizer::RefreshText);
}

}  // namespace game
