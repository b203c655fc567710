/*
 * Finds a title's sprite by walking the authored entries in order, so of two with the same id the
 * first one counts.
 */
#include "content/tables/ThemeDatabase.h"

#include "engine/render/Sprite.h"

namespace game {

ENGINE_DATA_ASSET(ThemeDatabase);

std::shared_ptr<engine::Sprite> ThemeDatabase::GetSprite(const std::string& id) const {
  if (id.empty()) return nullptr;
  for (const ThemeData& theme : m_entries)
    if (theme.id == id) return theme.screen;
  return nullptr;
}

void ThemeDatabase::Fields(engine::Fields& f) {
  f("m_entries", m_entries);
}

void ThemeData::Fields(engine::Fields& f) {
  f("id", id);
  f("screen", screen);
}

}  // namespace game
