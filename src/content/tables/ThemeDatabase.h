#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/resources/Asset.h"

namespace engine {
struct Sprite;
}

namespace game {

struct ThemeData {
  std::string id;
  std::shared_ptr<engine::Sprite> screen;

  void Fields(engine::Fields& f);
};

// The skies of the title; the game constant "THEME" picks one. The asset is "ThemeDatabase".
class ThemeDatabase : public engine::DataAsset {
 public:
  // Null for an id without an entry.
  std::shared_ptr<engine::Sprite> GetSprite(const std::string& id) const;

  void Fields(engine::Fields& f) override;

  std::vector<ThemeData> m_entries;
};

}  // namespace game
