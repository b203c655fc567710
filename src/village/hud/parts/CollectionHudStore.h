#pragma once

#include <memory>

#include "content/records/BoosterType.h"
#include "village/hud/parts/CollectionHudPart.h"

namespace game {

class LowItemPurchaseFlow;

// The village's ways into the store, and the popups that tell how a purchase has ended.
class CollectionHudStore : public CollectionHudPart {
 public:
  void HandleCoinShopRequested();
  void HandleCoinConversionShop();
  void OpenShop();
  // False when the store can't open: without a connection, or without products.
  bool DeeplinkCoinShop();
  void OpenNormalShopPopup();
  void OpenCoinWumpleberryConversionPopup();
  void OpenPurchaseBoosterPopup(BoosterType boosterType, int quantity, int cost);
  // The first only shows; the second also gives.
  void OpenPurchaseSuccessPopup(BoosterType boosterType, int quantityRewarded);
  void OpenBoosterGrantedPopup(BoosterType rewardType, int rewardAmount);
  void OpenPurchaseFailedPopup();

 protected:
  void Subscribe(bool on) override;

 private:
  using Self = CollectionHudStore;

  void OnOpenShopClicked() { DeeplinkCoinShop(); }
  void HandleHarvestRequested();
  void OnBerriesFxEnd();
  engine::Routine OpenShopAfterHarvest();
  LowItemPurchaseFlow& PurchaseFlow();

  std::shared_ptr<LowItemPurchaseFlow> purchaseFlow_;
};

}  // namespace game
