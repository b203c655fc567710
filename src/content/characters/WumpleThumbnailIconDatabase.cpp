/*
 * Loads the table of face pictures once per run, on first use, and searches it by sprite name.
 */
#include "content/characters/WumpleThumbnailIconDatabase.h"

#include "engine/base/PerRun.h"
#include "engine/render/Sprite.h"

namespace game {

ENGINE_DATA_ASSET(WumpleThumbnailIconDatabase);

const WumpleThumbnailIconDatabase& WumpleThumbnailIconDatabase::Instance() {
  static engine::PerRun<std::shared_ptr<WumpleThumbnailIconDatabase>> instance([] {
    auto table = engine::Load<WumpleThumbnailIconDatabase>("WumpleThumbnailIconDatabase");
    // An empty table stands in for a missing asset, so callers get a valid reference and GetSprite
    // answers null.
    return table ? table : std::make_shared<WumpleThumbnailIconDatabase>();
  });
  return **instance;
}

void WumpleThumbnailIconDatabase::Fields(engine::Fields& f) {
  f("m_entries", m_entries);
}

std::shared_ptr<engine::Sprite> WumpleThumbnailIconDatabase::GetSprite(const std::string& id) const {
  // Null entries are skipped; the first match wins.
  for (const auto& sprite : m_entries)
    if (sprite && sprite->Name() == id) return sprite;
  return nullptr;
}

}  // namespace game
