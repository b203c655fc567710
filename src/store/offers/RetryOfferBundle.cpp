#include "store/offers/RetryOfferBundle.h"

#include "BubbleShooterFramework/data/UserLevelStats.h"
#include "content/records/RewardData.h"
#include "foundation/constants/GameConstants.h"
#include "foundation/logging/LogIt.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "store/purchases/PurchaseDelivery.h"
#include "store/purchases/PurchaseService.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"

namespace game {
namespace {

// A count below 0 in the offer means that such games don't count.
bool HasReached(int count, int asked) {
  return asked >= 0 && count >= asked;
}

bool IsCalledFor(const RetryOfferConfig& offer) {
  using Stats = UserLevelStats;
  if (*Stats::sessionLastWin)
    return (offer.winLoseOffer && HasReached(*Stats::sessionLose, offer.loseTimes)) ||
           (offer.winOffer && HasReached(*Stats::sessionWin, offer.winTimes));
  const int losses = offer.sameLevel ? *Stats::sessionSameLevelLose : *Stats::sessionLose;
  return offer.loseOffer && *Stats::sessionLose > 0 && HasReached(losses, offer.loseTimes);
}

}  // namespace

ENGINE_COMPONENT(RetryOfferBundle);

CoinStoreButton::Item RetryOfferBundle::FindBundleOnOffer() {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record) return nullptr;
  for (const RetryOfferConfig& offer : GameConstants::RetryOfferConfig)
    if (offer.enable && offer.storeItem && record->highestLevelCompletedIndex + 2LL >= offer.minLevel &&
        IsCalledFor(offer))
      return offer.storeItem;
  return nullptr;
}

void RetryOfferBundle::SetData(const Item& item) {
  if (item) SetSKU(ProductIdOf(item->skuSuffix));
  CoinStoreButtonBundleV2::SetData(item);
}

void RetryOfferBundle::HandleButtonClick() {
  if (m_isInTransaction || !m_storeItemData) return;
  IPurchaseService& purchases = PurchaseService::Instance();
  if (!purchases.PurchaseEnabled())
    return LogIt::Error(this, "Can't do purchase because purchase is disabled!");
  if (!purchases.HasProductDataFor(SKU()))
    return LogIt::Error(this, "Cannot find product data for `" + SKU() + "`.");

  Analytics::Store_Event(StoreEffectorEnum::ATTEMPT, SKU(), m_storeItemData->coinValue);
  m_isInTransaction = true;
  purchases.PurchaseProduct(SKU(), [self = engine::Ref<RetryOfferBundle>(this), item = m_storeItemData](
                                       const std::string& sku, const online::Product* product,
                                       bool wasSuccessful, const std::function<void()>& fulfill) {
    NewPopupService::Instance()->SetLoadingIndicatorVisible(false);
    const auto grant = [&] {
      PurchaseDelivery::RecordSpending(*product, Analytics::GetRewardDataForIAP(product->id));
      PurchaseDelivery::Grant(*item, sku);
    };
    const bool isGranted = wasSuccessful && product && PurchaseDelivery::Deliver(*product, grant, fulfill);
    if (self) self->HandlePurchaseEnded(*item, isGranted);
  });
}

void RetryOfferBundle::HandlePurchaseEnded(const StoreItemData& item, bool isGranted) {
  m_isInTransaction = false;
  if (isGranted) return OfferSeller::ShowSummary(item);
  results_.ShowFailure(Opening::InFront);
}

}  // namespace game
