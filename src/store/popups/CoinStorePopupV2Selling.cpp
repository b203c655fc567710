/*
 * Sells what the buttons of the coin store offer. A button without a SKU is paid for with the
 * player's coins, and any other SKU but that of the offer wall goes to the purchase service. Its
 * answer comes through a callback, which hands a success to Deliver and reports a failure. Deliver
 * grants the goods and then shows the result in the store, or as a summary if the store is no
 * longer active. Paying in either way, and closing, depend on no purchase being under way.
 */
#include "content/records/SpecialSaleData.h"
#include "content/records/StoreItemData.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/currency/WumpleInventory.h"
#include "services/analytics/Analytics.h"
#include "store/catalogue/ProductGoods.h"
#include "store/offers/OfferSeller.h"
#include "store/offers/SpecialSaleStoreButton.h"
#include "store/popups/CoinStorePopupV2.h"
#include "store/purchases/PurchaseDelivery.h"
#include "store/purchases/Sale.h"
#include "ui/texts/TextWithFieldLocalizer.h"
#include "ui/tooltips/ToolTipService.h"
#include "ui/tooltips/ToolTipText.h"

namespace game {

void CoinStorePopupV2::HandleCoinStoreButtonClick(CoinStoreButton& button) {
  const Item item = button.storeItemData();
  const std::string sku = button.SKU();
  if (sku.empty()) return HandleCoinConversion(button.GetTransform().Position(), item);
  if (sku == OFFER_WALL_SKU) return;
  // A button without a special sale gives an empty offer id, for which Deliver marks no offer as
  // bought.
  const auto* sale = button.Object().GetInChildren<SpecialSaleStoreButton>();
  HandleIapTransaction(sku, item, sale ? sale->specialSale->offerId : std::string());
}

void CoinStorePopupV2::HandleCoinConversion(engine::Vec3 buttonPosition, const Item& item) {
  // It would close the store over a purchase that is under way.
  if (PurchaseService::Instance().IsBuying()) return;
  // A balance equal to the price is enough: 50 coins buy an item for 50.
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
  IPurchaseService& purchases = PurchaseService::Instance();
  if (purchases.IsBuying())
    return LogIt::Error(
        this, "Cannot start transaction for `" + sku + "` because another transaction is in progress.");
  // Asked before the attempt is reported, so that a SKU which isn't for sale leaves no ATTEMPT in
  // the analytics.
  if (!IsForSale(*this, sku)) return;
  Analytics::Store_Event(StoreEffectorEnum::ATTEMPT, sku, item->coinValue);
  // The answer may come after this method has returned, so the callback has its own copies of the
  // item and the offer id, and a reference to the popup that it can test.
  const auto answered = [self = engine::Ref(this), item, offerId](
                            const std::string& asked, const online::Product* product, bool wasSuccessful,
                            const std::function<void()>& fulfill) {
    if (!self) return;
    // A success has to come with a product, which is dereferenced here. A failure may come without
    // one, and then names the SKU that was asked for.
    if (wasSuccessful) return self->Deliver(item, offerId, *product, fulfill);
    if (self->Object().IsActive())
      self->PurchaseFailed(product ? product->id : asked, product ? "Error" : "nullProduct");
  };
  purchases.PurchaseProduct(sku, answered, ProductGoods::OrderFor(*item, offerId));
}

void CoinStorePopupV2::Deliver(const Item& item, const std::string& offerId, const online::Product& product,
                               const std::function<void()>& fulfill) {
  // It captures by reference, so it may run only until this method returns and must not be kept
  // for later.
  const auto grant = [&] {
    PurchaseDelivery::RecordSpending(product);
    PurchaseDelivery::Grant(*item, product.id);
    item->MarkAsBought();
    if (!offerId.empty()) ProductGoods::MarkOfferAsBought(offerId);
  };
  if (!PurchaseDelivery::Deliver(product, grant, fulfill))
    return LogIt::Error(this, "Failed to save after processing IAP!");
  m_shopItemsSetup = false;
  // A change of scene closes the store while the platform asks.
  Object().IsActive() ? PurchaseSuccessful(product.id, item) : OfferSeller::ShowSummary(*item);
}

// Nobody would tell how the purchase has ended.
void CoinStorePopupV2::OnCloseClicked() {
  if (!PurchaseService::Instance().IsBuying()) ClosePopup::OnCloseClicked();
}

}  // namespace game
