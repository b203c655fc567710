/*
 * Reports a purchase to the analytics and passes it on: Begin to the purchase service, Settle to
 * the delivery. Neither asks IsForSale, so that check is left to the seller, before Begin.
 */
#include "store/purchases/Sale.h"

#include "engine/objects/Component.h"
#include "foundation/logging/LogIt.h"
#include "services/analytics/Analytics.h"
#include "store/purchases/PurchaseDelivery.h"

namespace game {

void Sale::Begin(IPurchaseService::Callback answered) const {
  Analytics::Store_Event(StoreEffectorEnum::ATTEMPT, productId, coins, placement);
  PurchaseService::Instance().PurchaseProduct(productId, std::move(answered), order);
}

bool Sale::Settle(const online::Product* product, bool wasSuccessful, const std::function<void()>& grant,
                  const std::function<void()>& fulfill) const {
  // Without a product there is nothing to name in a report, so no event is sent either.
  if (!product) return false;
  Analytics::Store_Event(wasSuccessful ? StoreEffectorEnum::PURCHASE : StoreEffectorEnum::FAIL, product->id,
                         coins, placement);
  // After a failure the right side isn't evaluated, so neither grant nor fulfill gets as far as
  // the delivery.
  return wasSuccessful && PurchaseDelivery::Deliver(*product, grant, fulfill);
}

bool IsForSale(const engine::Component& seller, const std::string& productId) {
  const IPurchaseService& store = PurchaseService::Instance();
  if (!store.PurchaseEnabled())
    LogIt::Error(&seller, "Can't do purchase because purchase is disabled!");
  else if (!store.HasProductDataFor(productId))
    LogIt::Error(&seller, "Cannot find product data for `" + productId + "`.");
  else
    return true;
  return false;
}

}  // namespace game
