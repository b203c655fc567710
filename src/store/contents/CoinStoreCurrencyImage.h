#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/objects/Component.h"

namespace engine {
class ImageView;
struct Sprite;
class Text;
}  // namespace engine

namespace game {

class IconDatabase;
struct StoreItemData;

// The picture for the amounts from `minValue` to `maxValue`.
struct StoreItemThumb {
  int minValue = 0;
  int maxValue = 0;
  std::string spriteName;
  float spriteScale = 1;
  engine::Vec2 spritePosition;

  void Fields(engine::Fields& f);
};

// An amount of coins or berries, as a number and as a pile that grows with it.
class CoinStoreCurrencyImage : public engine::Component {
 public:
  // What a coin pack or a conversion gives.
  void SetData(const StoreItemData& item);
  void Reset();
  void DrawCoins(int amount) { Draw(m_spritesCoins, amount); }
  void DrawBerries(int amount) { Draw(m_spritesBerries, amount); }

  void Fields(engine::Fields& f) override;

 private:
  void Draw(const std::vector<StoreItemThumb>& thumbs, int amount);
  void Show(std::shared_ptr<engine::Sprite> sprite, float scale, engine::Vec2 position);

  std::shared_ptr<IconDatabase> m_iconDatabase;
  engine::Ref<engine::ImageView> m_itemImage;
  engine::Ref<engine::Text> m_quantityText;
  std::vector<StoreItemThumb> m_spritesCoins, m_spritesBerries;
  std::shared_ptr<engine::Sprite> m_defaultSprite;
  engine::Vec2 m_defaultPosition;
  float m_defaultScale = 1;
};

}  // namespace game
