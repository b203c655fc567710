#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "store/buttons/StoreAnimatedButtons.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace game {

class CoinStorePopupV2;
class IconDatabase;
struct StoreItemData;
class WumpleThumbnailIconDatabase;

// Shows an item with its price, and tells when the player wants it. Set the products first, then the item.
class CoinStoreButton : public StoreAnimatedButtons {
 public:
  using Item = std::shared_ptr<StoreItemData>;
  // Flags. Wumple stands for characters and costumes.
  enum BundleContentType {
    Unknown = 0,
    Coins = 1,
    Berries = 2,
    Boosters = 4,
    Hearts = 8,
    Wumple = 16,
    Decor = 32
  };

  engine::Event<CoinStoreButton&> OnClicked;
  engine::Ref<CoinStorePopupV2> owner;

  // The product that it buys; empty for an item that costs coins.
  virtual const std::string& SKU() const { return m_defaultSKU; }
  virtual void SetSKU(const std::string& sku);
  // The product whose price is shown struck out.
  virtual const std::string& SlashedSKU() const { return m_defaultSlashedSKU; }
  virtual void SetSlashedSKU(const std::string& sku);

  virtual const IconDatabase* iconDatabase() const { return m_iconDatabase.get(); }
  virtual WumpleThumbnailIconDatabase* thumbnailDatabase() const { return m_thumbnailDatabase.get(); }
  virtual const Item& storeItemData() const { return m_storeItemData; }

  virtual void SetData(const Item& item);
  // Hides the button where the player has all characters of the item.
  virtual void ValidateData(bool forceActive);
  virtual void HandleButtonClick() { OnClicked(*this); }
  // The one whose OnClicked a tap raises.
  virtual CoinStoreButton& TappedButton() { return *this; }

  void EvaluateBundleContentType();
  void EvaluateBundleContentType(const StoreItemData& item);
  // All of the flags, and one of them at least.
  bool HasContentOfType(int types) const { return (m_bundleContentType & types) == types; }
  bool HasAnyContentOfType(int types) const { return (m_bundleContentType & types) != 0; }

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  // An empty price hides it.
  void ShowSlashedPrice(const std::string& price);

  std::shared_ptr<IconDatabase> m_iconDatabase;
  std::shared_ptr<WumpleThumbnailIconDatabase> m_thumbnailDatabase;
  engine::Ref<engine::Button> m_buyButton;
  engine::Ref<engine::Text> m_localizedPriceText;
  engine::Ref<engine::GameObject> m_slashedPriceContainer;
  engine::Ref<engine::Text> m_slashedPriceText;
  Item m_storeItemData;

 private:
  void ShowPrices();

  std::string m_defaultSKU;
  std::string m_defaultSlashedSKU;
  int m_bundleContentType = Unknown;
};

}  // namespace game
