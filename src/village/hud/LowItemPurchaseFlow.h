#pragma once

#include <memory>

#include "content/records/BoosterType.h"
#include "engine/base/PerRun.h"
#include "engine/base/Ref.h"
#include "store/popups/CoinStorePopupV2.h"

namespace game {

class BuyBoosterPopup;
class CoinStoreFlowController;
class CollectionPanesController;
class IconDatabase;
class IPopupService;
class PurchaseSuccessPopup;
class VuvavedSaveService;

// Sells a booster for coins in the village, or opens the coin store from there.
class LowItemPurchaseFlow : public engine::Trackable {
 public:
  // In-app messages wait while it is set.
  static inline engine::PerRun<bool> BlockEvent;

  LowItemPurchaseFlow(std::shared_ptr<IconDatabase> iconDatabase, VuvavedSaveService& saveService,
                      IPopupService& popupService, CollectionPanesController* panesController);
  ~LowItemPurchaseFlow();

  // A cost below 1 stands for the booster's own price.
  void StartBoosterFlow(BoosterType booster, int quantity, int cost);
  void StartCoinWumpleberryConversionFlow(CoinStorePopupV2::ViewLocation location);
  void HandleCoinStoreFlowEvent();

 private:
  void HandleCancel();
  void HandleConfirm();
  void CloseBuyPopup();
  void Grant();
  void HandleGrantedPopupClosed();

  std::shared_ptr<IconDatabase> m_iconDatabase;
  VuvavedSaveService& m_saveService;
  IPopupService& m_popupService;
  engine::Ref<CollectionPanesController> m_panesController;
  std::shared_ptr<CoinStoreFlowController> m_coinStoreFlowController;
  engine::Ref<BuyBoosterPopup> buyPopup_;
  engine::Ref<PurchaseSuccessPopup> grantedPopup_;
  BoosterType m_currentBoosterForPurchase = BoosterType::None;
  int m_currentBoosterQuantity = 0;
};

}  // namespace game
