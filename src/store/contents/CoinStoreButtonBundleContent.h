#pragma once

#include <memory>
#include <string>
#include <vector>

#include "content/records/BoosterType.h"
#include "engine/objects/Component.h"

namespace engine {
struct Sprite;
}

namespace game {

class BoosterDatabase;
class CoinStoreButton;
class CoinStoreButtonBundleItem;
struct StoreItemData;

// The large picture of a kind of goods that is sold by itself.
struct OneResourceSaleSprite {
  game::BoosterType BoosterType = game::BoosterType::None;
  std::shared_ptr<engine::Sprite> sprite;

  void Fields(engine::Fields& f);
};

// Draws the goods of a bundle into the slots that its template has; what finds no slot is not drawn.
class CoinStoreButtonBundleContent : public engine::Component {
 public:
  // Has the icons, and says which kinds of goods there are.
  engine::Ref<CoinStoreButton> rootButton;

  void SetData(const StoreItemData& item);
  // Draws the root button's own item again.
  void Refresh();
  // A decoration has no picture.
  bool HasInvalidData() const { return m_hasDecorSpriteMissing; }

  void Fields(engine::Fields& f) override;

 private:
  using Slots = std::vector<engine::Ref<CoinStoreButtonBundleItem>>;
  struct Entry {
    std::shared_ptr<engine::Sprite> picture;
    std::string text;
  };

  void Clear();
  void DrawCharacters(const StoreItemData& item);
  void DrawDecorations(const StoreItemData& item);
  void DrawResources(const StoreItemData& item);
  Entry EntryFor(BoosterType kind, int amount) const;
  bool IsSingleOffer() const;

  engine::Vec2 m_anchorPosition;
  engine::Ref<engine::GameObject> m_wumpleRoot, m_decorRoot, m_resourcesRoot;
  Slots m_wumpleItems, m_decorItems, m_resourceItems;
  std::shared_ptr<engine::Sprite> m_berriesSprite;
  std::shared_ptr<BoosterDatabase> m_boosterDatabase;
  std::vector<OneResourceSaleSprite> m_oneOfferSprites;
  bool m_hasDecorSpriteMissing = false;
};

}  // namespace game
