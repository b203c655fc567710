/*
 * Lets an offer appear as a normal bundle of the coin store by turning it into a store item. The
 * calls have an order: TransformSaleToStoreItemData remembers the offer and returns the item,
 * SetData takes that item, and SetTitleAndTime adds the art, the slashed price and the title.
 * Buying is left to the base class. Each update renews the clock.
 */
#include "store/offers/SpecialSaleStoreButton.h"

#include "content/records/SpecialSaleData.h"
#include "content/records/StoreItemData.h"
#include "foundation/services/ServerTime.h"
#include "foundation/texts/Localization.h"
#include "foundation/texts/TimeSpanExtensions.h"
#include "store/offers/OfferArt.h"
#include "store/purchases/PurchaseService.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(SpecialSaleStoreButton);

void SpecialSaleStoreButton::Fields(engine::Fields& f) {
  CoinStoreButtonBundleV2::Fields(f);
  f("m_tittleLabel", m_tittleLabel);
  f("m_timerTextKey", m_timerTextKey);
  f("m_backgroundImage", m_backgroundImage);
  f("m_labelPrefix", m_labelPrefix);
}

std::shared_ptr<StoreItemData> SpecialSaleStoreButton::TransformSaleToStoreItemData(
    std::shared_ptr<SpecialSaleData> offer) {
  // The offer is used right after this without a check, so it must not be null.
  specialSale = std::move(offer);
  if (!specialSale->originalSku.empty()) SetSlashedSKU(ProductIdOf(specialSale->originalSku));
  return std::make_shared<StoreItemData>(specialSale->ToStoreItem());
}

void SpecialSaleStoreButton::SetTitleAndTime() {
  if (!specialSale) return;
  const SpecialSaleData& offer = *specialSale;
  if (m_backgroundImage)
    m_backgroundImage->ShowArt(offer.storeBackGroundImageUrl, offer.storeBackGroundTextUrl,
                               offer.storeBackGroundNameUrl);
  // Reads the id that TransformSaleToStoreItemData has set from originalSku.
  ShowSlashedPrice(PurchaseService::Instance().GetProductPrice(SlashedSKU()));
  SetLabel(m_tittleLabel,
           offer.titleLocalization.empty() ? "" : Localization::GetText(offer.titleLocalization));
  SetTimer();
}

void SpecialSaleStoreButton::OnUpdate() {
  CoinStoreButtonBundleV2::OnUpdate();
  SetTimer();
}

void SpecialSaleStoreButton::SetTimer() {
  // The clock runs on the store item, not on specialSale, so it stays untouched until SetData has
  // delivered one.
  if (!m_storeItemData) return;
  const engine::TimeSpan left = m_storeItemData->limitedTimeOfferEndTime - ServerTime::Now();
  // m_labelPrefix is a localization key, looked up on each call; its text, a space and the
  // remaining time form the label.
  SetLabel(m_timerTextKey, Localization::GetText(m_labelPrefix) + " " + ToClockString(left));
}

}  // namespace game
