/*
 * Resolves an icon key to a sprite, first from its own table, then either by path or from the
 * game's icon database.
 */
#include "tools/editor/panels/LevelEditorIconDatabase.h"

#include "content/tables/IconDatabase.h"
#include "engine/base/Fields.h"
#include "engine/base/Log.h"
#include "engine/render/Sprite.h"

namespace game {

ENGINE_DATA_ASSET(LevelEditorIconDatabase);

void LevelEditorIconDatabase::Fields(engine::Fields& f) {
  f("m_defaultIcon", m_defaultIcon);
  f("m_iconDatabase", m_iconDatabase);
  f("m_icons", m_icons);
}

std::shared_ptr<engine::Sprite> LevelEditorIconDatabase::GetIcon(const std::string& key) const {
  if (key.empty()) return nullptr;
  // An entry here wins over the other sources, even if its sprite is null.
  if (auto own = m_icons.find(key); own != m_icons.end()) return own->second;
  // A slash marks a path: "a/b" is loaded directly, and the icon database is not asked.
  if (key.find('/') != key.npos) return engine::Load<engine::Sprite>(key);
  std::shared_ptr<engine::Sprite> icon = m_iconDatabase ? m_iconDatabase->GetIcon(key) : nullptr;
  if (!icon) engine::Log::Error("Could not find icon for " + key);
  return icon;
}

}  // namespace game
