#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/base/Event.h"
#include "playerdata/currency/UnseenGoods.h"
#include "store/popups/CoinStorePopupV2.h"

namespace game {

class CollectionPanesController;
class IconDatabase;

// One visit to the coin store, with the popup that tells how a purchase went. Make it with std::make_shared:
// it keeps itself alive until its last popup has closed, so a caller may drop it at any time.
class CoinStoreFlowController : public engine::Trackable,
                                public std::enable_shared_from_this<CoinStoreFlowController> {
 public:
  // FinishEvent comes when the store closes, and one of the two again when the popup after it does.
  engine::Event<> FinishEvent, FailEvent;

  // The village gives its panes, whose badges count what was bought.
  explicit CoinStoreFlowController(CollectionPanesController* panesController = nullptr);
  ~CoinStoreFlowController();

  void StartFlow(std::shared_ptr<IconDatabase> iconDatabase, CoinStorePopupV2::ViewLocation showLocation,
                 const std::string& showBundleId);

 private:
  using Item = std::shared_ptr<StoreItemData>;

  engine::Routine GiveLatePurchases();
  void OpenStore(CoinStorePopupV2::ViewLocation showLocation, const std::string& showBundleId);
  static engine::Routine Listen(std::shared_ptr<CoinStoreFlowController> self);
  void LeaveStore();
  void CloseStore();
  void HandlePurchaseSuccessful(const std::string& iapId, const Item& item);
  // Exchanges the coins, and then says so.
  void HandleCoinConversionSuccessful(const Item& item);
  void HandlePurchaseFailed(const std::string& iapId, const std::string& failReason);
  void ShowPurchase(const Item& item);
  void ShowResult(ClosePopup* popup, bool success);
  static engine::Routine TellResult(std::shared_ptr<CoinStoreFlowController> self, ClosePopup* popup,
                                    bool success);
  void EndFlow(bool success);

  std::shared_ptr<IconDatabase> m_iconDatabase;
  bool m_didMakeAPurchase = false;
  Item m_currentStoreItemData;
  std::optional<UnseenGoods> berries_;  // That were bought for coins.
  engine::Ref<CollectionPanesController> m_collectionPanesControler;
  engine::Ref<CoinStorePopupV2> store_;
};

}  // namespace game
