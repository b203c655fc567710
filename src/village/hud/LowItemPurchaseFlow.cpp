/*
 * Runs two purchases from the village: boosters paid for with coins, and a visit to the coin
 * store, which also opens when the payment for a booster fails. A sale goes from the buy popup
 * through payment and grant to a success popup; the booster and quantity stay in members between
 * these callbacks. BlockEvent is shared by both paths and stays set while one of them runs, so
 * each way out has to clear it.
 */
#include "village/hud/LowItemPurchaseFlow.h"

#include "content/tables/IconDatabase.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/currency/Effectors.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/messages/IAM.h"
#include "store/coins/BuyBoosterPopup.h"
#include "store/flow/CoinStoreFlowController.h"
#include "ui/popups/IPopupService.h"
#include "ui/popups/PurchaseSuccessPopup.h"
#include "village/hud/CollectionPanesController.h"

namespace game {

namespace {

// A booster without a case here is paid for under IGNORE.
CoinEffector ReasonFor(BoosterType booster) {
  switch (booster) {
    case BoosterType::RainbowBubble:
      return CoinEffector::BUYRAINBOWBUBBLE_LOW;
    case BoosterType::SuperFill:
      return CoinEffector::BUYSUPERFILL_LOW;
    case BoosterType::MoreBubbles:
      return CoinEffector::BUYEXTRABUBBLES_LOW;
    case BoosterType::HorizontalZap:
      return CoinEffector::BUYHORIZONTALZAP_LOW;
    case BoosterType::VerticalZap:
      return CoinEffector::BUYVERTICALZAP_LOW;
    case BoosterType::ColorClear:
      return CoinEffector::BUYCOLORCLEAR_LOW;
    case BoosterType::StarShower:
      return CoinEffector::BUYSTARSHOWER_LOW;
    default:
      return CoinEffector::IGNORE;
  }
}

}  // namespace

LowItemPurchaseFlow::LowItemPurchaseFlow(std::shared_ptr<IconDatabase> iconDatabase,
                                         VuvavedSaveService& saveService, IPopupService& popupService,
                                         CollectionPanesController* panesController)
    : m_iconDatabase(std::move(iconDatabase)),
      m_saveService(saveService),
      m_popupService(popupService),
      m_panesController(panesController) {
  *BlockEvent = false;
}

// A change of scene closes its popups without a word, and the next village would wait for them.
LowItemPurchaseFlow::~LowItemPurchaseFlow() {
  *BlockEvent = false;
}

// Nothing is paid yet: the sale is only shown and remembered for HandleConfirm. A quantity below 1
// or a missing popup ends it here, with BlockEvent left as it was.
void LowItemPurchaseFlow::StartBoosterFlow(BoosterType booster, int quantity, int cost) {
  if (quantity < 1) return LogIt::Error(this, "Cannot sell " + std::to_string(quantity) + " boosters.");
  buyPopup_ = m_popupService.GetPopup<BuyBoosterPopup>("BuyBoosterPopup");
  if (!buyPopup_) return;
  // A sale may start again while the handlers of the last are still on the popup; a second copy
  // would make one tap pay twice.
  buyPopup_->CancelEvent.AddIfNew(this, &LowItemPurchaseFlow::HandleCancel);
  buyPopup_->ConfirmEvent.AddIfNew(this, &LowItemPurchaseFlow::HandleConfirm);
  m_popupService.OpenAndCloseOthers(buyPopup_.Get());
  buyPopup_->DisplayBooster(booster, quantity, cost);
  m_currentBoosterForPurchase = booster;
  m_currentBoosterQuantity = quantity;
  *BlockEvent = true;
}

void LowItemPurchaseFlow::StartCoinWumpleberryConversionFlow(CoinStorePopupV2::ViewLocation location) {
  // All before the start, at which the visit may already fail.
  *BlockEvent = true;
  // The local pointer keeps this visit alive until StartFlow returns, even if the member is
  // replaced meanwhile.
  const auto visit = std::make_shared<CoinStoreFlowController>(m_panesController.Get());
  m_coinStoreFlowController = visit;
  visit->FailEvent.Add(this, &LowItemPurchaseFlow::HandleCoinStoreFlowEvent);
  visit->FinishEvent.Add(this, &LowItemPurchaseFlow::HandleCoinStoreFlowEvent);
  visit->StartFlow(m_iconDatabase, location, {});
}

// The visit is kept: it still has popups to close.
void LowItemPurchaseFlow::HandleCoinStoreFlowEvent() {
  *BlockEvent = false;
  // Callers from outside may come before any visit. Otherwise both handlers go, whichever event
  // came, so that a later event of this visit cannot clear BlockEvent during another sale.
  if (!m_coinStoreFlowController) return;
  m_coinStoreFlowController->FailEvent.Remove(this, &LowItemPurchaseFlow::HandleCoinStoreFlowEvent);
  m_coinStoreFlowController->FinishEvent.Remove(this, &LowItemPurchaseFlow::HandleCoinStoreFlowEvent);
}

void LowItemPurchaseFlow::HandleCancel() {
  CloseBuyPopup();
  *BlockEvent = false;
}

// Either branch has settled BlockEvent for what comes next before the buy popup closes.
void LowItemPurchaseFlow::HandleConfirm() {
  if (buyPopup_->Price().Pay(ReasonFor(m_currentBoosterForPurchase),
                             std::to_string(m_currentBoosterQuantity))) {
    Grant();
  } else {
    IAM::Request("iam.shop.noCoinsPopup");
    StartCoinWumpleberryConversionFlow(CoinStorePopupV2::ViewLocation::Normal);
  }
  CloseBuyPopup();
}

// Leaves BlockEvent to the callers: HandleCancel clears it, but after HandleConfirm the success
// popup or the store visit may still need it.
void LowItemPurchaseFlow::CloseBuyPopup() {
  buyPopup_->CancelEvent.Remove(this, &LowItemPurchaseFlow::HandleCancel);
  buyPopup_->ConfirmEvent.Remove(this, &LowItemPurchaseFlow::HandleConfirm);
  m_popupService.ClosePopup(buyPopup_.Get());
}

// The boosters are added first, so the player has them even if no success popup can be had.
// BlockEvent is then cleared at once, since no closing popup would do it later.
void LowItemPurchaseFlow::Grant() {
  m_saveService.playerData.boosterInventory.Add(m_currentBoosterForPurchase, m_currentBoosterQuantity);
  grantedPopup_ = m_popupService.GetPopup<PurchaseSuccessPopup>("PurchaseSuccessPopup");
  *BlockEvent = bool(grantedPopup_);
  if (!grantedPopup_) return;
  grantedPopup_->CloseEvent.AddIfNew(this, &LowItemPurchaseFlow::HandleGrantedPopupClosed);
  grantedPopup_->SetQuantity(m_currentBoosterQuantity);
  grantedPopup_->SetProductIcon(m_iconDatabase->GetIcon(m_currentBoosterForPurchase));
  m_popupService.OpenAndCloseOthers(grantedPopup_.Get());
}

void LowItemPurchaseFlow::HandleGrantedPopupClosed() {
  grantedPopup_->CloseEvent.Remove(this, &LowItemPurchaseFlow::HandleGrantedPopupClosed);
  m_popupService.ClosePopup(grantedPopup_.Get());
  *BlockEvent = false;
}

}  // namespace game
