#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/objects/Component.h"
#include "village/costumes/CostumePriceTag.h"

namespace engine {
class SkeletonRenderer;
}

namespace game {

// A costume in the wardrobe's list: worn, owned, locked or for sale.
class WardrobeCostumeController : public engine::Component {
 public:
  // With the costume's id.
  static inline engine::Event<const std::string&> OnCostumeClicked;

  void SetData(std::string costumeId) { _costumeId = std::move(costumeId); }
  void Init();
  void SelectElement() { OnCostumeClicked(_costumeId); }

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 private:
  void SetElement();

  engine::Ref<engine::GameObject> buyButton;
  engine::Ref<engine::GameObject> lockElement;
  engine::Ref<engine::Text> unlockedText;
  engine::Ref<engine::GameObject> selectedCheck;
  engine::Ref<engine::GameObject> ownedNote;
  engine::Ref<engine::ImageView> backGroundImage;
  engine::Ref<engine::Text> nameText;
  engine::Ref<engine::SkeletonRenderer> figure;
  engine::Color lockedColor;
  std::shared_ptr<engine::Sprite> normalSprite;
  std::shared_ptr<engine::Sprite> ownedSprite;
  CostumePriceTag priceTag_;

  std::string _costumeId;
};

}  // namespace game
