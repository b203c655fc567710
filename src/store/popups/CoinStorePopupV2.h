#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "ui/popups/ClosePopup.h"

namespace engine {
class Text;
}
namespace online {
struct Product;
}

namespace game {

class CoinCountHud;
class CoinStoreButton;
class CoinStorePopupLongView;
class CoinStorePopupShortView;
class CollectWumpleBerriesShop;
class RewardedAdFreeCoinsShop;
struct ShortStoreLayout;
struct StoreItemData;

// The coin store: chooses what is on offer, has its two views show it, and sells it. A
// CoinStoreFlowController opens it and takes over once something was bought.
class CoinStorePopupV2 : public ClosePopup {
 public:
  using Item = std::shared_ptr<StoreItemData>;
  // The short view; or the long one, scrolled to one item or to the conversions.
  enum class ViewLocation { Normal = 0, BundleId = 1, CoinConversion = 2 };

  static constexpr const char* OFFER_WALL_SKU = "OfferWall";

  // The goods are granted and saved.
  engine::Event<const std::string& /*productId*/, const Item&> PurchaseSuccessful;
  engine::Event<const std::string& /*productId*/, const std::string& /*reason*/> PurchaseFailed;
  // The player can afford it. Nothing has been paid or given yet.
  engine::Event<const Item&> CoinConversionSuccessful;

  ViewLocation ShowLocation = ViewLocation::Normal;
  std::string ShowBundleId;

  // --- what is on offer ---

  // That of the active scene.
  static const ShortStoreLayout& Layout();
  // Appends the items with these ids that can be bought now.
  void FindValidItems(const std::vector<std::string>& ids, std::vector<Item>& output);
  // The limited-time bundles, and then these.
  std::vector<Item> FindValidItems(const std::vector<std::string>& bundleIds,
                                   const std::vector<std::string>& coinIds);
  std::vector<Item> GetValidItemsLongView();

  // Builds the buttons anew, for the next opening.
  void RefreshInitialization();
  // The same while the store is open.
  void RefreshContents();
  void HandleMoreButtonClick();

  // --- selling ---

  void HandleCoinStoreButtonClick(CoinStoreButton& button);
  void HandleCoinConversion(engine::Vec3 buttonPosition, const Item& item);
  // `offerId` names the special sale that the item stands for, if it does.
  void HandleIapTransaction(const std::string& sku, const Item& item, const std::string& offerId = {});

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  void OnIntroStart() override;
  void OnOutroStart() override;
  void OnCloseClicked() override;

 private:
  void Setup();
  void SetupFreeStuffs();
  void ShowAdFreeBadge();
  void ShowView(bool isShort);
  void DoSwapToLongViewAnimation();
  void HandleGameConstantsLoaded();
  void HandleCoinCountChanged(int change, int balance, bool showFloaters, engine::Vec3 position);
  void HandleBerryCountChanged(int change, int balance, bool showFloaters, engine::Vec3 position);
  static bool IsOnOffer(StoreItemData& item);

  void Deliver(const Item& item, const std::string& offerId, const online::Product& product,
               const std::function<void()>& fulfill);

  engine::Ref<CoinCountHud> m_coinHud, m_berryHud;
  engine::Ref<CoinStorePopupShortView> m_shortView;
  engine::Ref<CoinStorePopupLongView> m_longView;
  engine::Ref<engine::Animator> m_animator;
  engine::Ref<engine::GameObject> m_adFreeViolator;
  engine::Ref<engine::Text> m_adFreeText;
  engine::Ref<CollectWumpleBerriesShop> m_freeBerries;
  engine::Ref<RewardedAdFreeCoinsShop> m_freeCoins;
  engine::Ref<engine::GameObject> m_moreButton;

  bool m_shopItemsSetup = false;
  std::vector<std::string> m_bundleIdsReplacedByLTO;
};

}  // namespace game
