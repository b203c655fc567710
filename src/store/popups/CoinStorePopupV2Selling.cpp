#include "content/records/SpecialSaleData.h"
#include "content/records/StoreItemData.h"
#include "foundation/constants/GameConstants.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "store/catalogue/ProductGoods.h"
#include "store/offers/OfferSeller.h"
#include "store/offers/SpecialSaleStoreButton.h"
#include "store/popups/CoinStorePopupV2.h"
#include "store/purchases/PurchaseDelivery.h"
#include "store/purchases/Sale.h"
#include "store/purchases/StoreSilence.h"
#include "ui/popups/NewPopupService.h"
#include "ui/texts/TextWithFieldLocalizer.h"
#include "ui/tooltips/ToolTipService.h"
#include "ui/tooltips/ToolTipText.h"

namespace game {
namespace {

// The purchase service gives up after half of it.
constexpr float kLongestWait = 180;

void ShowLoadingIndicator(bool isVisible) {
  if (auto* popups = NewPopupService::Instance()) popups->SetLoadingIndicatorVisible(isVisible);
}

std::string Tell(const char* operation, const std::exception& error) {
  return std::string(operation) + " exception:" + Describe(error) + " message:" + error.what();
}

}  // namespace

// --- a tap ---

void CoinStorePopupV2::HandleCoinStoreButtonClick(CoinStoreButton& button) {
  const Item item = button.storeItemData();
  const std::string sku = button.SKU();
  if (sku.empty()) return HandleCoinConversion(button.GetTransform().Position(), item);
  if (sku == OFFER_WALL_SKU) return;
  const auto* sale = button.Object().GetInChildren<SpecialSaleStoreButton>();
  const SpecialSaleData* offer = sale ? sale->specialSale.get() : nullptr;
  if (!m_isInTransaction && !IsStillOnOffer(*item, offer)) return RefreshContents();
  HandleIapTransaction(sku, item, offer ? offer->offerId : std::string());
}

// A gift or another device may have brought its goods since it was drawn.
bool CoinStorePopupV2::IsStillOnOffer(StoreItemData& item, const SpecialSaleData* offer) {
  if (offer) return !IsOfferOver(*offer);
  const std::vector<std::string> drawn = item.wumpleIdList;
  return IsOnOffer(item) && item.wumpleIdList == drawn;
}

void CoinStorePopupV2::HandleCoinConversion(engine::Vec3 buttonPosition, const Item& item) {
  // It would close the store over a purchase that is under way.
  if (m_isInTransaction) return;
  if (WumpleInventory::CoinCount() >= item->ConversionPrice()) return CoinConversionSuccessful(item);
  ToolTipService* tips = ToolTipService::Instance();
  auto* tip = tips ? tips->GetToolTip<ToolTipText>("NotEnoughWumpleberriesText") : nullptr;
  if (!tip || !tip->toolTipText)
    return LogIt::Error(this, "Can't show tooltip because tooltip or tooltip.text is NULL");
  tip->toolTipText->SetId("Store_Conversion_Fail_Desc");
  tips->OpenAt(tip, {buttonPosition.x, buttonPosition.y});
}

void CoinStorePopupV2::HandleIapTransaction(const std::string& sku, const Item& item,
                                            const std::string& offerId) {
  if (m_isInTransaction)
    return LogIt::Error(
        this, "Cannot start transaction for `" + sku + "` because another transaction is in progress.");
  if (!IsForSale(*this, sku)) return;
  try {
    StartTransaction({sku, item, offerId});
  } catch (const std::exception& error) {
    LogIt::Error(this, Tell("HandleIapTransaction", error));
    EndTransaction();
    ShowLoadingIndicator(false);
    PurchaseFailed(sku, "Error");
  }
}

void CoinStorePopupV2::StartTransaction(const Order& order) {
  ShowLoadingIndicator(true);
  Analytics::Store_Event(StoreEffectorEnum::ATTEMPT, order.sku, order.item->coinValue);
  m_isInTransaction = true;
  m_currentSku = order.sku;
  wait_ = StartRoutine(WaitForPurchaseResult(order));
  PurchaseService::Instance().PurchaseProduct(
      order.sku,
      [self = engine::Ref(this), order](const std::string& sku, const online::Product* product, bool success,
                                        const std::function<void()>& fulfill) {
        ShowLoadingIndicator(false);
        if (self)
          self->HandlePurchaseResult(
              order, {sku, product ? std::optional(*product) : std::nullopt, success, fulfill});
      },
      ProductGoods::OrderFor(*order.item, order.offerId));
}

void CoinStorePopupV2::EndTransaction() {
  m_isInTransaction = false;
  m_currentSku.clear();
  wait_.Stop();
}

void CoinStorePopupV2::ShowTransaction() {
  if (m_isInTransaction) ShowLoadingIndicator(true);
}

// Closed, the store would hold the goods back until it is opened again.
void CoinStorePopupV2::OnCloseClicked() {
  if (!m_isInTransaction) ClosePopup::OnCloseClicked();
}

// --- the answer ---

void CoinStorePopupV2::HandlePurchaseResult(const Order& order, PurchaseResult result) {
  // A change of scene has closed the store while the platform asked; the goods can't wait for the next visit.
  const bool isUnseen = !Object().IsActive() && m_isInTransaction && m_currentSku == order.sku;
  if (!isUnseen) return m_purchaseResults.push_back({order, std::move(result)});
  EndTransaction();
  if (result.success && result.product &&
      PurchaseDelivery::Deliver(
          *result.product, [&] { Grant(order, *result.product); }, result.fulfillAction))
    OfferSeller::ShowSummary(*order.item);
}

void CoinStorePopupV2::OnUpdate() {
  ClosePopup::OnUpdate();
  if (m_purchaseResults.empty()) return;
  try {
    ProcessPurchaseResults();
  } catch (const std::exception& error) {
    LogIt::Error(this, Tell("ProcessPurchaseResults", error));
  }
}

void CoinStorePopupV2::ProcessPurchaseResults() {
  const auto [order, result] = std::move(m_purchaseResults.front());
  m_purchaseResults.pop_front();
  const bool isAwaited = m_isInTransaction && m_currentSku == order.sku;
  if (isAwaited) EndTransaction();

  if (!result.product) {
    LogIt::Error(this, "ProcessPurchaseResults Invalid product for purchase:" + order.sku);
    if (isAwaited) PurchaseFailed(result.sku, "nullProduct");
  } else if (result.success) {
    if (!isAwaited) LogIt::Error(this, "Received success response after timeout!");
    Deliver(order, result);
  } else if (isAwaited) {
    PurchaseFailed(result.product->id, "Error");
  }
}

void CoinStorePopupV2::Grant(const Order& order, const online::Product& product) {
  PurchaseDelivery::RecordSpending(product);
  PurchaseDelivery::Grant(*order.item, order.sku);
  order.item->MarkAsBought();
  if (!order.offerId.empty()) ProductGoods::MarkOfferAsBought(order.offerId);
  m_shopItemsSetup = false;
}

void CoinStorePopupV2::Deliver(const Order& order, const PurchaseResult& result) {
  const auto grant = [&] { Grant(order, *result.product); };
  bool isOnDisk = false;
  if (!PurchaseDelivery::Deliver(*result.product, grant, [&] { isOnDisk = true; }))
    return LogIt::Error(this, "Failed to save after processing IAP!");
  PurchaseSuccessful(result.product->id, order.item);
  if (isOnDisk && result.fulfillAction) result.fulfillAction();
}

// --- no answer ---

engine::Routine CoinStorePopupV2::WaitForPurchaseResult(Order order) {
  co_await StoreSilence(kLongestWait);
  wait_ = {};
  HandleTimeOut(order);
}

void CoinStorePopupV2::HandleTimeOut(const Order& order) {
  LogIt::Error(this, "WaitForPurchaseResult timed out!");
  EndTransaction();
  ShowLoadingIndicator(false);
  if (GameConstants::GetInt(GameConstants::Keys::TimeoutPurchaseValidation) != 0) {
    for (const online::Product& product : PurchaseService::Instance().GetUnfulfilledProducts()) {
      if (product.id != order.sku) continue;
      Analytics::Basic_Event("IapTimeoutOkay");
      const auto fulfill = [product] { PurchaseService::Instance().FulfillUnfulfilled(product); };
      return HandlePurchaseResult(order, {order.sku, product, true, fulfill});
    }
  }
  PurchaseFailed(order.sku, "Timeout");
  Analytics::Basic_Event("IapTimeout");
}

}  // namespace game
