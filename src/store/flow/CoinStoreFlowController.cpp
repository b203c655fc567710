/*
 * Runs one visit to the store, from the check that it can open to the event that ends it.
 * StartFlow hands out owed purchases, opens the store or reports that it can't be reached. Once
 * the store is open its events drive the rest: a purchase result starts the routine for the next
 * popup and closes the store, and TellResult ends the flow a second time when that popup has
 * closed. The routines hold shared pointers to the controller, which keep it alive while they
 * wait.
 */
#include "store/flow/CoinStoreFlowController.h"

#include "content/records/StoreItemData.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "services/messages/IAM.h"
#include "store/flow/MetaLogicController.h"
#include "store/popups/PurchaseCompletePopup.h"
#include "store/purchases/LatePurchases.h"
#include "ui/popups/ExtraClosePopup.h"
#include "ui/popups/LinkPopup.h"
#include "ui/popups/NetworkServiceErrorHandler.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "village/hud/CollectionPanesController.h"

namespace game {
namespace {

IPopupService& Popups() {
  return *NewPopupService::Instance();
}

}  // namespace

CoinStoreFlowController::CoinStoreFlowController(CollectionPanesController* panesController)
    : m_collectionPanesControler(panesController) {}

CoinStoreFlowController::~CoinStoreFlowController() = default;

void CoinStoreFlowController::StartFlow(std::shared_ptr<IconDatabase> iconDatabase,
                                        CoinStorePopupV2::ViewLocation showLocation,
                                        const std::string& showBundleId) {
  m_iconDatabase = std::move(iconDatabase);
  // Owed purchases come before the readiness check, and the store is not opened on such a visit.
  if (LatePurchases::AreOwed()) return void(engine::StartRoutine(GiveLatePurchases()));
  if (MetaLogicController::Instance().IsReadyToShowShop()) return OpenStore(showLocation, showBundleId);
  // The callback holds a shared pointer, so the controller is still there when it is called.
  NetworkServiceErrorHandler::CallGenericNoInternetEvent(
      [self = shared_from_this()] { self->EndFlow(false); });
}

// Who comes for coins may have paid for them already.
engine::Routine CoinStoreFlowController::GiveLatePurchases() {
  // This copy lives in the coroutine's frame and keeps the controller alive across the wait.
  const auto self = shared_from_this();
  co_await LatePurchases::GiveAll();
  if (m_collectionPanesControler) m_collectionPanesControler->ListNewGoods();
  EndFlow(true);
}

// --- the store ---

void CoinStoreFlowController::OpenStore(CoinStorePopupV2::ViewLocation showLocation,
                                        const std::string& showBundleId) {
  IAM::Payload payload;
  if (VuvavedSaveService::Record())
    payload.emplace_back("coins", std::to_string(WumpleInventory::CoinCount()));
  IAM::Request("iam.shop.opened", payload);
  Analytics::Store_Event(StoreEffectorEnum::OPEN);

  store_ = Popups().GetPopup<CoinStorePopupV2>("CoinStoreV2Popup");
  // Without the popup the flow fails here, before a handler is attached or Listen is started.
  if (!store_) return EndFlow(false);
  store_->CloseEvent.Add(this, &CoinStoreFlowController::CloseStore);
  store_->PurchaseFailed.Add(this, &CoinStoreFlowController::HandlePurchaseFailed);
  store_->PurchaseSuccessful.Add(this, &CoinStoreFlowController::HandlePurchaseSuccessful);
  store_->CoinConversionSuccessful.Add(this, &CoinStoreFlowController::HandleCoinConversionSuccessful);
  store_->RefreshInitialization();
  store_->ShowLocation = showLocation;
  store_->ShowBundleId = showBundleId;
  Popups().OpenAndGoToFrontOfQueue(store_.Get());
  engine::StartRoutine(Listen(shared_from_this()));
}

// Keeps the visit until the store has closed, which a change of scene does without a word.
engine::Routine CoinStoreFlowController::Listen(std::shared_ptr<CoinStoreFlowController> self) {
  // Ends when LeaveStore has cleared store_ or when the popups are at rest. In the first case the
  // call below returns at once; in the second it takes the handlers off.
  co_await engine::Until([&] { return !self->store_ || ArePopupsAtRest(); });
  self->LeaveStore();
}

// The handlers removed here must mirror those added in OpenStore. Clearing store_ makes a second
// call do nothing and lets Listen finish.
void CoinStoreFlowController::LeaveStore() {
  if (!store_) return;
  store_->CloseEvent.Remove(this, &CoinStoreFlowController::CloseStore);
  store_->PurchaseFailed.Remove(this, &CoinStoreFlowController::HandlePurchaseFailed);
  store_->PurchaseSuccessful.Remove(this, &CoinStoreFlowController::HandlePurchaseSuccessful);
  store_->CoinConversionSuccessful.Remove(this, &CoinStoreFlowController::HandleCoinConversionSuccessful);
  store_ = nullptr;
}

void CoinStoreFlowController::CloseStore() {
  // Kept in a local because LeaveStore clears store_. The handlers go first, so that an event
  // raised by closing the popup can't bring control back here.
  CoinStorePopupV2* store = store_.Get();
  LeaveStore();
  Popups().ClosePopup(store);
  if (!m_didMakeAPurchase) IAM::Request("iam.shop.closedWithoutPurchase");
  Analytics::Store_Event(StoreEffectorEnum::CLOSE);
  EndFlow(true);
}

void CoinStoreFlowController::HandlePurchaseSuccessful(const std::string& iapId, const Item& item) {
  // Set before ShowPurchase, which leads to CloseStore, where the flag is read.
  m_didMakeAPurchase = true;
  ShowPurchase(item);
  Analytics::Store_Event(StoreEffectorEnum::PURCHASE, iapId, item->coinValue);
  Analytics::Store_Event(StoreEffectorEnum::CLOSE, iapId);
}

void CoinStoreFlowController::HandleCoinConversionSuccessful(const Item& item) {
  // berries_ is held until the popup after the store has closed, when TellResult resets it.
  berries_.emplace([&] {
    WumpleInventory::RemoveCoins(item->ConversionPrice(), CoinEffector::WUMPLEBERRYPURCHASE);
    WumpleInventory::AddBerries(item->wumpleberryValue, BerryEffector::COINCONVERSION);
  });
  ShowPurchase(item);
}

void CoinStoreFlowController::HandlePurchaseFailed(const std::string& iapId, const std::string& failReason) {
  LogIt::Log("CoinStoreFlowController was told that purchasing iapId " + iapId + " failed because " +
             failReason);
  ShowResult(Popups().GetPopup<ExtraClosePopup>("PurchaseFailPopup"), false);
  Analytics::Store_Event(StoreEffectorEnum::FAIL, iapId);
}

// --- the popup after it ---

void CoinStoreFlowController::ShowPurchase(const Item& item) {
  m_currentStoreItemData = item;
  auto* popup = Popups().GetPopup<PurchaseCompletePopup>("PurchaseCompletePopup");
  if (popup) popup->SetData(*item);
  ShowResult(popup, true);
}

// In front first, so that what lies below the store doesn't come back in between.
void CoinStoreFlowController::ShowResult(ClosePopup* popup, bool success) {
  // A failed purchase thus raises two events: FinishEvent from CloseStore, then FailEvent from
  // TellResult.
  engine::StartRoutine(TellResult(shared_from_this(), popup, success));
  CloseStore();
}

engine::Routine CoinStoreFlowController::TellResult(std::shared_ptr<CoinStoreFlowController> self,
                                                    ClosePopup* popup, bool success) {
  co_await ShowUntilClosed(popup);
  self->berries_.reset();
  const StoreItemData* bought = success ? self->m_currentStoreItemData.get() : nullptr;
  // One filled list is enough: a bundle of coins and one costume counts, while a pack of coins
  // alone does not. After a failure bought is null, so the panes aren't told.
  const bool isForVillage = bought && !(bought->decorationIdList.empty() && bought->wumpleIdList.empty() &&
                                        bought->costumesIdList.empty());
  if (self->m_collectionPanesControler && isForVillage) self->m_collectionPanesControler->ListNewGoods();
  self->EndFlow(success);
}

// --- the end ---

void CoinStoreFlowController::EndFlow(bool success) {
  *deeplinkPopupOpen = false;
  success ? FinishEvent() : FailEvent();
}

}  // namespace game
