/*
 * Turns an order into a purchase, grants what was bought and tells the view how it went. The
 * callback of a sale holds its own copy of the order, so goods can be granted even if the view has
 * gone by then. A living view decides for itself what to show; without one, a granted purchase
 * brings up the summary popup. The functions at the end judge from the saved record whether an
 * offer is still open.
 */
#include "store/offers/OfferSeller.h"

#include "content/placeables/WumpleDatabase.h"
#include "content/records/SpecialSaleData.h"
#include "engine/files/Preferences.h"
#include "foundation/collections/ListExtensions.h"
#include "playerdata/record/CostumesManager.h"
#include "playerdata/record/OwnedGoods.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "store/catalogue/ProductGoods.h"
#include "store/popups/PurchaseCompletePopup.h"
#include "store/purchases/PurchaseDelivery.h"
#include "store/purchases/Sale.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"

namespace game {
namespace {

using Order = OfferSeller::Order;

void GrantDecorations(const std::vector<std::string>& ids) {
  VuvavedPlayerData& record = *VuvavedSaveService::Record();
  const WumpleDatabase* database = WumpleDatabase::Instance();
  for (const std::string& id : ids) {
    // The unlock is recorded for every id, but only those with decoration data also get a piece in
    // the inventory.
    AddOnce(record.unlockedNPCs, id);
    if (database && database->HasDecorationData(id))
      record.AddNpcToInventory(id, *database, true, kInventoryLocation, {0, 0});
  }
}

// The extra decorations aren't part of order.goods, so they are added to the product order here
// and handed out separately in Grant.
ProductOrder ToProductOrder(const Order& order) {
  ProductOrder whole = ProductGoods::OrderFor(order.goods, order.offerId);
  for (const std::string& id : order.boughtDecorations)
    whole.goods.boosters.emplace_back(BoosterType::NPCUnlock, 1, id);
  return whole;
}

void Grant(const Order& order, const online::Product& product) {
  if (!order.counterKey.empty())
    engine::Preferences::SetInt(order.counterKey, engine::Preferences::GetInt(order.counterKey) + 1);
  PurchaseDelivery::RecordSpending(product);
  PurchaseDelivery::Grant(order.goods, product.id);
  GrantDecorations(order.boughtDecorations);
  // Orders without an offer id, such as the flash sale's, have nothing to mark.
  if (!order.offerId.empty()) ProductGoods::MarkOfferAsBought(order.offerId);
  // Runs last, so it finds the rest of the order already granted.
  if (order.alsoGrant) order.alsoGrant();
}

engine::Routine ShowFailurePopup(Opening opening, engine::Ref<OfferSeller> seller,
                                 std::function<void()> closed) {
  co_await ShowUntilClosed(NewPopupService::Instance()->GetPopup<ClosePopup>("PurchaseFailPopup"), opening);
  // The view may have gone during the wait, and the callback usually refers to it, so it is called
  // only if the seller still exists.
  if (seller && closed) closed();
}

}  // namespace

Order Order::For(const SpecialSaleData& offer) {
  return {.goods = offer.ToStoreItem(),
          .offerId = offer.offerId,
          .coins = offer.coinsAmount,
          .placement = "SpecialSalePopup",
          .counterKey = "SpecialSaleIAMPurchaseCount"};
}

void OfferSeller::Sell(Order order, std::function<void(bool)> done) {
  // The request is dropped without calling done, so a caller must not count on an answer to every
  // call.
  if (PurchaseService::Instance().IsBuying()) return;
  // Built before the order is moved into the callback below, which leaves the original empty.
  const Sale sale{.productId = ProductIdOf(order.goods.skuSuffix),
                  .order = ToProductOrder(order),
                  .coins = order.coins,
                  .placement = order.placement};
  sale.Begin([sale, seller = engine::Ref(this), order = std::move(order), done = std::move(done)](
                 const std::string&, const online::Product* product, bool wasSuccessful,
                 const std::function<void()>& fulfill) {
    // Captures by reference, so it is valid only while this callback runs and mustn't be kept for
    // later.
    const auto grant = [&] { Grant(order, *product); };
    const bool isGranted = sale.Settle(product, wasSuccessful, grant, fulfill);
    if (seller)
      done(isGranted);
    else if (isGranted)
      ShowSummary(order.goods);
  });
}

void OfferSeller::ShowSummary(const StoreItemData& summary) {
  IPopupService& popups = *NewPopupService::Instance();
  auto* popup = popups.GetPopup<SalePurchaseCompletePopup>("SalePurchaseCompletePopup");
  // Without the popup only the summary is lost; the goods were granted before this is called.
  if (!popup) return;
  popup->SetData(summary);
  popups.OpenAndGoToFrontOfQueue(popup);
}

// The routine has no owner: the view may be switched off under the popup.
void OfferSeller::ShowFailure(Opening opening, std::function<void()> closed) {
  engine::StartRoutine(ShowFailurePopup(opening, this, std::move(closed)));
}

bool IsOfferBought(const std::string& offerId) {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  return record && Contains(record->boughtSpecialSales, offerId);
}

bool IsOfferOver(const SpecialSaleData& offer) {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  // Owning a single one of the goods is enough: an offer of two costumes is over for a player who
  // has one of them. An offer without an id is never over by this test.
  return record && !offer.offerId.empty() &&
         (IsOfferBought(offer.offerId) || OwnsAnyOf(*record, offer.npcUnlock, offer.costumes));
}

StoreItemData SummaryOf(const SpecialSaleData& offer) {
  StoreItemData summary = offer.ToStoreItem();
  summary.storeItemNameKey = offer.titleLocalization;
  // Call this before the goods are granted. Afterwards the costumes just bought count as owned too
  // and would vanish from the summary.
  std::erase_if(summary.costumesIdList, CostumesManager::IsCostumeOwned);
  return summary;
}

}  // namespace game
