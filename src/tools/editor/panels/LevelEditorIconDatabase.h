#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/resources/Asset.h"

namespace engine {
struct Sprite;
}

namespace game {

class IconDatabase;

// The pictures of the paint tools, by their icon keys.
class LevelEditorIconDatabase : public engine::DataAsset {
 public:
  // What the table lacks is a picture's path, or looked for among the game's icons. Null for an empty or
  // unknown key.
  std::shared_ptr<engine::Sprite> GetIcon(const std::string& key) const;
  std::shared_ptr<engine::Sprite> GetDefaultIcon() const { return m_defaultIcon; }

  void Fields(engine::Fields& f) override;

 private:
  std::shared_ptr<engine::Sprite> m_defaultIcon;
  std::shared_ptr<IconDatabase> m_iconDatabase;
  std::map<std::string, std::shared_ptr<engine::Sprite>> m_icons;
};

}  // namespace game
