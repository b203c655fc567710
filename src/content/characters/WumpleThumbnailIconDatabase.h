#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/resources/Asset.h"

namespace engine {
struct Sprite;
}

namespace game {

// The small pictures of the characters' faces, from the asset "WumpleThumbnailIconDatabase".
class WumpleThumbnailIconDatabase : public engine::DataAsset {
 public:
  static const WumpleThumbnailIconDatabase& Instance();

  // Null for a character that has none.
  std::shared_ptr<engine::Sprite> GetSprite(const std::string& id) const;

  void Fields(engine::Fields& f) override;

 private:
  std::vector<std::shared_ptr<engine::Sprite>> m_entries;  // Each is named like its character.
};

}  // namespace game
