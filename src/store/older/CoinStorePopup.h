#pragma once

#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "store/purchases/PurchaseService.h"
#include "ui/popups/ClosePopup.h"

namespace game {

class WumplePurchasingButton;

// What the purchase service has answered, until the next frame works it off.
struct PurchaseResult {
  std::string sku;
  std::optional<online::Product> product;
  bool success = false;
  std::function<void()> fulfillAction;
};

// The earlier form of the coin store: one page of six coin packs, laid out by the player's cohort. No flow
// opens it any more.
class CoinStorePopup : public ClosePopup {
 public:
  // The goods are granted and saved.
  engine::Event<const std::string& /*productId*/> PurchaseSuccessful;
  engine::Event<const std::string& /*productId*/, const std::string& /*reason*/> PurchaseFailed;

  void HandleButtonClick(const std::string& sku);

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnUpdate() override;
  void OnIntroStart() override;
  void OnIntroEnd() override;
  void OnOutroStart() override;
  void OnCloseClicked() override;

 private:
  void UpdateStoreLayout();
  void SetSegmentedProductIdsForButtons();
  void SetIsInTransaction(bool isInTransaction);

  void HandlePurchaseResult(PurchaseResult result);
  void ProcessPurchaseResultQueue();
  void Deliver(const PurchaseResult& result);
  engine::Routine WaitForPurchaseResult();
  void HandleTimeOut(const std::string& sku);

  engine::Ref<engine::GameObject> m_header, m_background;
  std::vector<engine::Ref<engine::GameObject>> m_buttonGrids;

  std::vector<engine::Ref<WumplePurchasingButton>> m_buttons;
  bool m_isInTransaction = false;
  std::string currentlyPurchasingSku;
  std::deque<PurchaseResult> purchaseResultQueue;
  engine::RoutineHandle wait_;
};

// "CoinsLoopPrefab": tells how the village earns coins.
class CoinFlowPopup : public ClosePopup {};

}  // namespace game
