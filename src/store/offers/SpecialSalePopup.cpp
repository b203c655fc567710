/*
 * Presents a single offer with its goods, prices and remaining time, and sells it. SetData draws
 * what stays the same, while each update renews the prices and the clock. Buy builds the order,
 * adds the campaign and the decorations to it and hands it to the seller. After a success the
 * popup announces the offer, closes itself and leaves a summary behind.
 */
#include "store/offers/SpecialSalePopup.h"

#include "content/records/SpecialSaleData.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/resources/Asset.h"
#include "foundation/services/ServerTime.h"
#include "foundation/texts/TimeSpanExtensions.h"
#include "store/campaigns/VEZCampaignManager.h"
#include "store/purchases/PurchaseService.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(SpecialSalePopup);

void SpecialSalePopup::Fields(engine::Fields& f) {
  ConfirmCancelPopup::Fields(f);
  face_.Fields(f);
  f("bigItemsTemplatesContent", bigItemsTemplatesContent);
  f("bigWumpleTemplatesContent", bigWumpleTemplatesContent);
  f("m_backgroundImage", m_backgroundImage);
  f("m_timerText", m_timerText);
  f("m_timerBox", m_timerBox);
}

void SpecialSalePopup::OnCreate() {
  ConfirmCancelPopup::OnCreate();
  if (face_.m_buyButton) face_.m_buyButton->Clicked.Add(this, &SpecialSalePopup::Buy);
}

void SpecialSalePopup::SetData(std::shared_ptr<SpecialSaleData> offer) {
  m_specialSaleData = std::move(offer);
  // A campaign left from the previous offer would otherwise be marked as bought with this one.
  vezCampaign = nullptr;
  if (!m_specialSaleData) return;
  face_.ShowTexts(*m_specialSaleData);
  const std::string& background = m_specialSaleData->backGroundImageUrl;
  if (m_backgroundImage)
    m_backgroundImage->SetOverrideSprite(background.empty() ? nullptr
                                                            : engine::Load<engine::Sprite>(background));
  DrawGoods();
  // Hidden first, because SetTimer only ever shows the box: an offer past its end returns early
  // there and so has no timer.
  SetShown(m_timerBox, false);
  SetTimer();
}

void SpecialSalePopup::DrawGoods() {
  const SpecialSaleData& offer = *m_specialSaleData;
  // All four containers are emptied, since the previous offer may have filled the pair that this
  // one doesn't use.
  OfferFace::Clean({face_.itemsTemplatesContent, face_.wumpleTemplatesContent, bigItemsTemplatesContent,
                    bigWumpleTemplatesContent});
  // Two items, one NPC and one costume make 4 and stay in the normal containers; a second costume
  // makes 5 and moves everything to the big ones.
  const bool isBig = offer.GetItemsFromSale().size() + offer.npcUnlock.size() + offer.costumes.size() > 4;
  const OfferFace::Container& forVillage = isBig ? bigWumpleTemplatesContent : face_.wumpleTemplatesContent;
  face_.DrawVuvaved(offer, forVillage);
  face_.DrawCostumes(offer, forVillage);
  face_.DrawDecors(offer, forVillage);
  face_.DrawResources(offer, isBig ? bigItemsTemplatesContent : face_.itemsTemplatesContent);
}

void SpecialSalePopup::OnUpdate() {
  ConfirmCancelPopup::OnUpdate();
  if (!m_specialSaleData) return;
  face_.ShowPrices(*m_specialSaleData);
  SetTimer();
}

void SpecialSalePopup::SetTimer() {
  const engine::TimeSpan left = m_specialSaleData->End() - ServerTime::Now();
  if (left <= engine::TimeSpan()) return;
  SetShown(m_timerBox, true);
  SetLabel(m_timerText, ToClockString(left));
}

void SpecialSalePopup::OnCloseClicked() {
  ConfirmCancelPopup::OnCloseClicked();
  NewPopupService::Instance()->ClosePopup(this);
}

void SpecialSalePopup::Buy() {
  if (!m_specialSaleData) return;
  // The offer may have been bought, or its goods obtained, while the popup was open. It then
  // closes instead of starting a payment.
  if (IsOfferOver(*m_specialSaleData)) return OnCloseClicked();
  OfferSeller::Order order = OfferSeller::Order::For(*m_specialSaleData);
  // Holds the campaign itself rather than reading the member later, as SetData may have cleared
  // that by the time the goods are granted. Without a manager or a campaign, nothing is marked
  // here.
  order.alsoGrant = [campaign = vezCampaign] {
    if (auto* campaigns = VEZCampaignManager::Instance(); campaigns && campaign)
      campaigns->MarkCampaignAsBought(campaign->campaignName);
  };
  // Listed separately because decorations in the goods alone wouldn't count as purchased.
  order.boughtDecorations = order.goods.DecorationIds();
  order.goods.wumpleIdList = order.goods.CharacterIds();
  // The summary is worked out before the sale: it tells what the offer adds to the player's
  // present state, and once the goods are granted that difference would be gone.
  seller_.Sell(std::move(order), [this, summary = SummaryOf(*m_specialSaleData)](bool wasSuccessful) {
    if (!wasSuccessful) return seller_.ShowFailure(Opening::CloseOthers);
    DoneEvent(summary.id);
    NewPopupService::Instance()->ClosePopup(this);
    OfferSeller::ShowSummary(summary);
  });
}

}  // namespace game
