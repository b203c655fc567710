/*
 * Leads the village's requests to the coin store, runs the purchase flows for links, and shows how
 * a purchase ended. TryOpenStore wants a connection and enabled purchases, and the coin shop
 * handlers also respect the input lock; OpenShop skips all of these checks. A harvest reaches the
 * store by way of the end of its berry effect. The link popups share one flow object, made on
 * first use.
 */
#include "village/hud/parts/CollectionHudStore.h"

#include "BubbleShooterFramework/aiming/InputLocker.h"
#include "content/tables/IconDatabase.h"
#include "events/chooseone/ChooseOneEventPopup.h"
#include "events/chooseone/ChooseOneEventRulePopup.h"
#include "foundation/objects/Listen.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "progression/gifts/CollectWumpleBerries.h"
#include "services/analytics/ReportKinds.h"
#include "store/flow/CoinStoreFlowController.h"
#include "store/flow/MetaLogicController.h"
#include "store/offers/SpecialSaleHomeButton.h"
#include "store/purchases/PurchaseService.h"
#include "ui/popups/HudPopups.h"
#include "ui/popups/NetworkServiceErrorHandler.h"
#include "ui/popups/PurchaseSuccessPopup.h"
#include "village/hud/CollectionHudManager.h"
#include "village/hud/CollectionPanesController.h"
#include "village/hud/CollectionShopButton.h"
#include "village/hud/LowItemPurchaseFlow.h"

namespace game {

ENGINE_COMPONENT(CollectionHudStore);

namespace {

using View = CoinStorePopupV2::ViewLocation;

constexpr double kSecondsAfterHarvest = 2;

void OpenStore(const CollectionHudManager& hud, View view) {
  // Nothing here holds the controller once StartFlow returns, so whatever outlasts the call must
  // be kept alive by the flow itself.
  std::make_shared<CoinStoreFlowController>(hud.m_panesController.Get())
      ->StartFlow(hud.m_iconDatabase, view, {});
}

bool TryOpenStore(const CollectionHudManager& hud, View view) {
  if (NetworkServiceErrorHandler::ShownNoInternetConnection()) return false;
  // A connection alone isn't enough: with purchases disabled the player gets the general
  // connection notice and the caller gets false.
  if (!PurchaseService::Instance().PurchaseEnabled()) {
    NetworkServiceErrorHandler::CallGenericNoInternetEvent();
    return false;
  }
  OpenStore(hud, view);
  return true;
}

bool IsLocked() {
  return shooter::InputLocker::IsLocked(shooter::InputLocker::OTHER);
}

}  // namespace

void CollectionHudStore::Subscribe(bool on) {
  Listen(on, SpecialSaleHomeButton::OnOpenShopSelected, this, &Self::HandleCoinShopRequested);
  Listen(on, CollectionShopButton::OnOpenShopSelected, this, &Self::HandleCoinShopRequested);
  Listen(on, CollectWumpleBerriesShop::OnBerriesFXEnd, this, &Self::OnBerriesFxEnd);
  Listen(on, CollectWumpleBerries::OnBerriesButtonClick, this, &Self::HandleHarvestRequested);
  // These two popups go through DeeplinkCoinShop, which doesn't ask for the input lock, so they
  // can open the store while it is set.
  Listen(on, ChooseOneEventPopup::OnOpenShopClicked, this, &Self::OnOpenShopClicked);
  Listen(on, ChooseOneEventRulePopup::OnOpenShopClicked, this, &Self::OnOpenShopClicked);
}

void CollectionHudStore::HandleCoinShopRequested() {
  // The lock comes first, so a press during it brings up no connection notice either.
  if (!IsLocked()) TryOpenStore(Hub(), View::Normal);
}

void CollectionHudStore::HandleCoinConversionShop() {
  if (!IsLocked()) TryOpenStore(Hub(), View::CoinConversion);
}

bool CollectionHudStore::DeeplinkCoinShop() {
  return TryOpenStore(Hub(), View::Normal);
}

void CollectionHudStore::OpenShop() {
  OpenStore(Hub(), View::Normal);
}

// Without a store the bush itself opens, once it is ripe.
void CollectionHudStore::HandleHarvestRequested() {
  // The order matters: Harvest is tried only when the shop isn't ready. If it succeeds, nothing
  // opens now, and the store follows from OnBerriesFxEnd; if it fails, the store opens at once.
  if (MetaLogicController::Instance().IsReadyToShowShop() || !CollectWumpleBerriesShop::Harvest()) OpenShop();
}

void CollectionHudStore::OnBerriesFxEnd() {
  StartRoutine(OpenShopAfterHarvest());
}

engine::Routine CollectionHudStore::OpenShopAfterHarvest() {
  // The player can open the store during these two seconds, so the stack is looked at after the
  // wait and not before.
  co_await engine::Seconds(kSecondsAfterHarvest);
  // Two visits at once would each take the coins for the same berries.
  const auto* store = GetPopup<CoinStorePopupV2>("CoinStoreV2Popup");
  if (store && !NewPopupService::Instance()->IsOnStack(*store)) OpenShop();
}

// --- for links ---

// One for all: its popup may still be open, or wait below another, when the next link comes.
LowItemPurchaseFlow& CollectionHudStore::PurchaseFlow() {
  if (!purchaseFlow_)
    purchaseFlow_ =
        std::make_shared<LowItemPurchaseFlow>(Hub().m_iconDatabase, *VuvavedSaveService::Instance(),
                                              *NewPopupService::Instance(), Hub().m_panesController.Get());
  return *purchaseFlow_;
}

void CollectionHudStore::OpenPurchaseBoosterPopup(BoosterType boosterType, int quantity, int cost) {
  PurchaseFlow().StartBoosterFlow(boosterType, quantity, cost);
}

void CollectionHudStore::OpenCoinWumpleberryConversionPopup() {
  // The same flow serves both this and the normal shop; only the view passed in tells them apart.
  PurchaseFlow().StartCoinWumpleberryConversionFlow(View::CoinConversion);
}

void CollectionHudStore::OpenNormalShopPopup() {
  PurchaseFlow().StartCoinWumpleberryConversionFlow(View::Normal);
}

// --- results ---

void CollectionHudStore::OpenPurchaseSuccessPopup(BoosterType boosterType, int quantityRewarded) {
  auto* popup = GetPopup<PurchaseSuccessPopup>("PurchaseSuccessPopup");
  if (!popup) return;
  // Filled before it is shown, and also when it is already the active popup: a second reward then
  // only changes the amount and icon, without opening it again.
  popup->SetQuantity(quantityRewarded);
  popup->SetProductIcon(Hub().m_iconDatabase->GetIcon(boosterType));
  if (popup != NewPopupService::Instance()->ActivePopup())
    StartRoutine(ShowUntilClosed(popup, Opening::CloseOthers));
}

void CollectionHudStore::OpenBoosterGrantedPopup(BoosterType rewardType, int rewardAmount) {
  // An amount of zero or less gives and saves nothing, yet the popup below still opens with it.
  if (rewardAmount > 0) {
    // For unlimited hearts the amount means hours: 2 grants two hours, while for another booster
    // it adds 2 to the inventory.
    if (rewardType == BoosterType::UnlimitedHearts)
      Hub().m_heartService->GrantUnlimitedHeartsBooster(engine::TimeSpan::FromHours(rewardAmount),
                                                        LifeEffector::START_UNLIMITED_BOOSTER);
    else
      VuvavedSaveService::Record()->boosterInventory.Add(rewardType, rewardAmount);
    // Saved before the popup, so the reward doesn't hang on how or when that is closed.
    VuvavedSaveService::Instance()->Save(false);
  }
  OpenPurchaseSuccessPopup(rewardType, rewardAmount);
}

void CollectionHudStore::OpenPurchaseFailedPopup() {
  StartRoutine(ShowUntilClosed(GetPopup<ClosePopup>("PurchaseFailPopup")));
}

}  // namespace game
