#pragma once

#include <memory>
#include <string>

#include "engine/objects/Component.h"

namespace engine {
class ImageView;
struct Sprite;
class Template;
class Text;
}  // namespace engine

namespace game {

// One of the goods of a bundle or offer: its picture, and its amount or name. The template "Store/Item" is
// one.
class CoinStoreButtonBundleItem : public engine::Component {
 public:
  // With `fixPivot` the picture stands on the point that it stands on in the village.
  void SetSprite(std::shared_ptr<engine::Sprite> sprite, bool fixPivot = false);
  void SetCostumeIcon(bool isCostume);
  void SetQuantity(const std::string& text);
  // Switches it on, with both.
  void Show(std::shared_ptr<engine::Sprite> sprite, const std::string& text);
  // Puts another one into a container.
  static CoinStoreButtonBundleItem& Add(const std::shared_ptr<engine::Template>& item,
                                        engine::GameObject& container, std::shared_ptr<engine::Sprite> sprite,
                                        const std::string& text);

  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<engine::ImageView> m_itemImage;
  engine::Ref<engine::Text> m_textQuantity;
  engine::Ref<engine::GameObject> costumeIcon;
};

}  // namespace game
