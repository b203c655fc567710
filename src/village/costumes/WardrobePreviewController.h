#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/objects/Component.h"
#include "village/costumes/CostumePriceTag.h"

namespace engine {
class SkeletonRenderer;
}

namespace game {

// A character that can try costumes on.
struct SpineWumple {
  std::string npcId;
  engine::Ref<engine::SkeletonRenderer> spineElement;

  void Fields(engine::Fields& f);
};

// The wardrobe's stage: a character in the costume that it is trying on, and the button that buys it or puts
// it on.
class WardrobePreviewController : public engine::Component {
 public:
  static constexpr const char* DEFAULTSKIN = "_Default";

  // Where the buy button is, and the id of the text that tells which currency is short.
  static inline engine::Event<engine::Vec3, const std::string&> OnBuyNotEnought;
  static inline engine::Event<const std::string&> OnSelectCostume;

  void SetData(std::string selectedWumple) { _selectedWumple = std::move(selectedWumple); }
  // Shows the character in what it wears.
  void Init();
  void SelectWumple(std::string npcId);
  // Tries a costume on.
  void SetElement(std::string selectedCostume);
  void SetVuvavedSkin(const std::string& costumeId);
  void ChangeAnimation(engine::SkeletonRenderer& skeleton);

  void SelectButtonClicked();
  void BuyButtonClicked();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 private:
  static engine::Routine ShowOff(engine::Ref<engine::SkeletonRenderer> skeleton);
  static bool Pay(const CostumeData& costume);

  std::vector<SpineWumple> spineVuvaved;
  engine::Ref<engine::GameObject> selectButton;
  engine::Ref<engine::GameObject> buyButton;
  engine::Ref<engine::Text> wumpleName;
  CostumePriceTag priceTag_;

  std::string _selectedWumple;
  std::string _tempSkinSelected;  // The id of the costume that is tried on.
};

}  // namespace game
