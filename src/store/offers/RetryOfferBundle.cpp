/*
 * Goes through the configured retry offers in order and takes the first that is enabled, has
 * goods, fits the player's level, matches the session's wins and losses and has product data.
 * SetData then ties the chosen item and its product id to the button. A click sells that item
 * through the seller, which answers with a summary or a failure popup.
 */
#include "store/offers/RetryOfferBundle.h"

#include "content/constants/GameConstants.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/UserLevelStats.h"
#include "store/purchases/Sale.h"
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
  // A loseTimes of 0 is reached by any count, so the separate check for a loss keeps such an offer
  // from a session without one.
  return offer.loseOffer && *Stats::sessionLose > 0 && HasReached(losses, offer.loseTimes);
}

}  // namespace

ENGINE_COMPONENT(RetryOfferBundle);

CoinStoreButton::Item RetryOfferBundle::FindBundleOnOffer() {
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record) return nullptr;
  // With a highest completed index of 4, a minLevel of 6 passes and 7 doesn't; the 2LL keeps the
  // sum from overflowing an int.
  for (const RetryOfferConfig& offer : GameConstants::RetryOfferConfig)
    if (offer.enable && offer.storeItem && record->highestLevelCompletedIndex + 2LL >= offer.minLevel &&
        IsCalledFor(offer) &&
        PurchaseService::Instance().HasProductDataFor(ProductIdOf(offer.storeItem->skuSuffix)))
      return offer.storeItem;
  return nullptr;
}

void RetryOfferBundle::SetData(const Item& item) {
  if (item) SetSKU(ProductIdOf(item->skuSuffix));
  CoinStoreButtonBundleV2::SetData(item);
}

void RetryOfferBundle::HandleButtonClick() {
  if (!m_storeItemData || !IsForSale(*this, SKU())) return;
  // The callback keeps its own item, so the summary shows what was bought even if SetData changes
  // the button meanwhile.
  seller_.Sell({.goods = *m_storeItemData, .coins = m_storeItemData->coinValue},
               [this, item = m_storeItemData](bool wasSuccessful) {
                 wasSuccessful ? OfferSeller::ShowSummary(*item) : seller_.ShowFailure(Opening::InFront);
               });
}

}  // namespace game
