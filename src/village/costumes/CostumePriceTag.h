#pragma once

#include <memory>

#include "engine/base/Fields.h"
#include "engine/base/Ref.h"

namespace engine {
class ImageView;
struct Sprite;
class Text;
}  // namespace engine

namespace game {

struct CostumeData;

// A costume's price beside the picture of its currency.
class CostumePriceTag {
 public:
  void Show(const CostumeData& costume) const;
  // Among the fields of the component that has it.
  void Fields(engine::Fields& f);

 private:
  engine::Ref<engine::ImageView> priceImage;
  engine::Ref<engine::Text> price;
  std::shared_ptr<engine::Sprite> coinSprite;
  std::shared_ptr<engine::Sprite> berriesSprite;
};

}  // namespace game
