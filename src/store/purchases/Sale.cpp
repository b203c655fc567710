#include "store/purchases/Sale.h"

#include "services/analytics/Analytics.h"
#include "store/purchases/PurchaseDelivery.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

void ShowLoadingIndicator(bool isShown) {
  if (auto* popups = NewPopupService::Instance()) popups->SetLoadingIndicatorVisible(isShown);
}

}  // namespace

void Sale::Begin(IPurchaseService::Callback answered) const {
  ShowLoadingIndicator(true);
  Analytics::Store_Event(StoreEffectorEnum::ATTEMPT, productId, coins, placement);
  PurchaseService::Instance().PurchaseProduct(productId, std::move(answered));
}

bool Sale::Settle(const online::Product* product, bool wasSuccessful, const std::function<void()>& grant,
                  const std::function<void()>& fulfill) const {
  ShowLoadingIndicator(false);
  if (!product) return false;
  Analytics::Store_Event(wasSuccessful ? StoreEffectorEnum::PURCHASE : StoreEffectorEnum::FAIL, product->id,
                         coins, placement);
  return wasSuccessful && PurchaseDelivery::Deliver(*product, grant, fulfill);
}

}  // namespace game
