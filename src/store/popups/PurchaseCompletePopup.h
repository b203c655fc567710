#pragma once

#include <memory>
#include <vector>

#include "ui/popups/ClosePopup.h"

namespace engine {
class AudioClip;
class GridLayout;
class ImageView;
struct Sprite;
class Template;
class Text;
}  // namespace engine

namespace game {

class CoinStoreCurrencyImage;
class IconDatabase;
struct StoreItemData;
class WumpleThumbnailIconDatabase;

// Shows what an item of the store has given. Fill it before it opens.
class PurchaseCompletePopup : public ClosePopup {
 public:
  void SetData(const StoreItemData& storeItemData);
  void SetCoinValue(int quantity);
  void SetWumpleberryValue(int quantity);

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnIntroStart() override;

 private:
  using Pictures = std::vector<std::shared_ptr<engine::Sprite>>;

  void ShowLayout(std::size_t index);
  void ShowCurrency();
  void SetBundleLayout(const StoreItemData& item);
  static Pictures DecorationsOf(const StoreItemData& item);
  // Outfits and villagers.
  Pictures FiguresOf(const StoreItemData& item) const;
  // All that has no large picture, in cells that fill their room. False for an item without any.
  bool ShowGoods(const StoreItemData& item, engine::GridLayout& room, int rows);
  engine::Routine RequestMessages();

  std::shared_ptr<IconDatabase> m_iconDb;
  std::shared_ptr<WumpleThumbnailIconDatabase> m_vuvavedThumbnailDatabase;
  // For a single item, and for bundles with two and with three kinds of things for the village.
  std::vector<engine::Ref<engine::GameObject>> m_layoutGroups;
  std::vector<engine::Ref<engine::ImageView>> m_decorationImages, m_wumpleImages;
  engine::Ref<engine::Button> m_extraCloseButton;
  std::shared_ptr<engine::AudioClip> m_purchaseSFX;
  engine::Ref<engine::Text> m_quantityText, m_bundleName;
  engine::Ref<engine::ImageView> m_singlesImage;
  engine::Ref<CoinStoreCurrencyImage> m_singleItemController;
  // Below the pictures of what is for the village, and where there is nothing of that.
  engine::Ref<engine::GridLayout> m_goodsBelow, m_goodsAlone;
  std::shared_ptr<engine::Template> m_goodsTemplate;
};

// The same for an offer, whose seller may be gone by then: it closes itself.
class SalePurchaseCompletePopup : public PurchaseCompletePopup {
 protected:
  void OnCloseClicked() override;
};

}  // namespace game
