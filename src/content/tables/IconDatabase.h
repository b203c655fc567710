#pragma once

#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "content/records/BoosterType.h"
#include "content/records/ChestType.h"
#include "engine/resources/Asset.h"

namespace engine {
struct Sprite;
}

namespace game {

class IIconDatabase {
 public:
  virtual std::shared_ptr<engine::Sprite> GetIcon(const std::string& iconId) const = 0;

 protected:
  ~IIconDatabase() = default;
};

class ScriptableObjectIconDatabase : public engine::DataAsset, public IIconDatabase {};

struct IconData {
  std::string id;
  std::shared_ptr<engine::Sprite> icon;

  void Fields(engine::Fields& f);
};

// The pictures of goods, chests and crowns; null for what has none. Screens name the asset "IconDatabase".
class IconDatabase : public ScriptableObjectIconDatabase {
 public:
  // An id that the table lacks is looked for in the folder MissionItemSprites.
  std::shared_ptr<engine::Sprite> GetIcon(const std::string& iconId) const override;
  std::shared_ptr<engine::Sprite> GetIcon(BoosterType booster) const;
  std::shared_ptr<engine::Sprite> GetCoinIcon(int amount) const;
  std::shared_ptr<engine::Sprite> GetIconForStreak(int streakLevel) const;
  std::shared_ptr<engine::Sprite> GetIconForChest(ChestType chestType) const;

  void Fields(engine::Fields& f) override;

  std::vector<IconData> icons;

 private:
  using Table = std::unordered_map<std::string, std::shared_ptr<engine::Sprite>>;

  Table& BuiltTable() const;

  mutable std::optional<Table> m_iconDictionary;
};

}  // namespace game
