/*
 * Fills the level panel with an offer's texts, art and goods, sells it, and then shows either the
 * reward sequence or a failure. Both ways end in DoneEvent, which lets the owner of the panel go
 * on. SetData may be called again for another offer, or with null to empty the panel.
 */
#include "store/offers/SpecialSaleLevelInfo.h"

#include "content/records/GameConstantsUtils.h"
#include "content/records/RewardData.h"
#include "content/records/SpecialSaleData.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "store/offers/OfferArt.h"
#include "ui/popups/PopupWaits.h"

namespace game {

ENGINE_COMPONENT(SpecialSaleLevelInfo);

void SpecialSaleLevelInfo::SetData(std::shared_ptr<SpecialSaleData> offer) {
  // Comes before the null check, so that goods of the previous offer go even when no new one
  // follows.
  CleanContent();
  m_specialSaleData = offer;
  if (!offer) return;
  face_.ShowTexts(*offer);
  if (m_backgroundImage)
    m_backgroundImage->ShowArt(offer->levelInfoImageUrl, offer->levelInfoTextUrl, offer->levelInfoNameUrl);
  if (offer->GetItemsFromSale().empty()) return;
  face_.DrawVuvaved(*offer, face_.wumpleTemplatesContent);
  face_.DrawResources(*offer, face_.itemsTemplatesContent);
}

void SpecialSaleLevelInfo::CleanContent() {
  OfferFace::Clean({face_.itemsTemplatesContent, face_.wumpleTemplatesContent});
}

void SpecialSaleLevelInfo::Buy() {
  if (!m_specialSaleData) return;
  // The goods are copied into the callback when the purchase starts, so a later SetData doesn't
  // change what is shown as bought.
  seller_.Sell(OfferSeller::Order::For(*m_specialSaleData),
               [this, goods = m_specialSaleData->ToStoreItem()](bool wasSuccessful) {
                 if (wasSuccessful) return ShowGoods(goods);
                 // DoneEvent waits until the failure popup has closed.
                 seller_.ShowFailure(Opening::InFront, [this] { DoneEvent(); });
               });
}

void SpecialSaleLevelInfo::ShowGoods(const StoreItemData& goods) {
  RewardData reward;
  // The reward carries just the boosters made from the goods; it serves the display, since the
  // seller has granted them by now.
  reward.boosters = GameConstantsUtils::CreateBoosterToupleInStoreItemData(goods);
  RewardSequencePopup::ShowReward({RewardSequenceType::IAP, ChestType::None, reward}, this, [this] {
    // The panel is hidden before the event, so listeners already find it inactive.
    Object().SetActive(false);
    DoneEvent();
  });
}

}  // namespace game
