/*
 * Shows one special offer with its art, goods and countdown, and sells it. Init draws what SetData
 * has stored and does nothing without it. OnUpdate then renews the clock, and Buy hands the order
 * to seller_ and switches the panel off on success.
 */
#include "store/offers/CollectionSpecialSale.h"

#include "content/records/SpecialSaleData.h"
#include "foundation/services/ServerTime.h"
#include "foundation/texts/Localization.h"
#include "foundation/texts/TimeSpanExtensions.h"
#include "store/offers/OfferArt.h"
#include "ui/popups/PopupWaits.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(CollectionSpecialSale);

void CollectionSpecialSale::Fields(engine::Fields& f) {
  OfferPanel::Fields(f);
  f("m_timer", m_timer);
  f("m_labelPrefix", m_labelPrefix);
}

void CollectionSpecialSale::Init() {
  if (!m_specialSaleData) return;
  const SpecialSaleData& offer = *m_specialSaleData;
  face_.ShowTexts(offer);
  if (m_backgroundImage)
    m_backgroundImage->ShowArt(offer.collectionImageUrl, offer.collectionTextUrl, offer.collectionNameUrl);
  end_ = offer.EndByDate();
  // Emptied first because SetTimer writes nothing for an offer without an end date, and an older
  // text would stay.
  SetLabel(m_timer, "");
  SetTimer();
  // Has to precede both draws, which fill the same container.
  OfferFace::Clean({face_.wumpleTemplatesContent});
  face_.DrawVuvaved(offer, face_.wumpleTemplatesContent);
  face_.DrawCostumes(offer, face_.wumpleTemplatesContent);
}

void CollectionSpecialSale::OnUpdate() {
  SetTimer();
  OfferPanel::OnUpdate();
}

void CollectionSpecialSale::SetTimer() {
  if (!end_) return;
  SetLabel(m_timer, Localization::GetText(m_labelPrefix) + " " + ToClockString(end_ - ServerTime::Now()));
}

void CollectionSpecialSale::Buy() {
  if (!m_specialSaleData) return;
  // The summary is copied into the callback, so the result describes what was ordered even if
  // SetData brings another offer in the meantime.
  seller_.Sell(OfferSeller::Order::For(*m_specialSaleData),
               [this, summary = SummaryOf(*m_specialSaleData)](bool wasSuccessful) {
                 if (!wasSuccessful) return seller_.ShowFailure(Opening::CloseOthers);
                 OfferSeller::ShowSummary(summary);
                 Object().SetActive(false);
                 DoneEvent(summary.id);
               });
}

}  // namespace game
