/*
 * Shows an offer in the village with its art, title and a running clock, and leads a click to the
 * place that sells it. SetData has to come before Init, which returns without an offer and
 * otherwise fills the view once. From then on each update runs Tick, which compares the offer with
 * the player's state and the server's time.
 */
#include "store/offers/SpecialSaleHomeButton.h"

#include "content/records/SpecialSaleData.h"
#include "engine/base/Log.h"
#include "engine/objects/Methods.h"
#include "foundation/services/ServerTime.h"
#include "foundation/texts/Localization.h"
#include "foundation/texts/TimeSpanExtensions.h"
#include "store/offers/OfferArt.h"
#include "store/offers/SpecialSalePopup.h"
#include "ui/popups/NewPopupService.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(SpecialSaleHomeButton);

void SpecialSaleHomeButton::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("button", button);
  f("m_buttonImage", m_buttonImage);
  f("m_timerLabel", m_timerLabel);
  f("m_titleLabel", m_titleLabel);
}

void SpecialSaleHomeButton::Methods(engine::Methods& m) {
  m("ClickBehaviour", &SpecialSaleHomeButton::ClickBehaviour);
}

void SpecialSaleHomeButton::Init() {
  if (!saleData) return;
  const SpecialSaleData& offer = *saleData;
  SetShown(button, offer.isHomePlacement);
  if (m_buttonImage)
    m_buttonImage->ShowArt(offer.homeButtonImageUrl, offer.homeButtonTextUrl, offer.homeButtonNameUrl);
  SetLabel(m_titleLabel,
           offer.titleLocalization.empty() ? "" : Localization::GetText(offer.titleLocalization));
  // Run at once, so that the clock and the visibility are right before the first update.
  Tick();
}

void SpecialSaleHomeButton::OnUpdate() {
  if (saleData) Tick();
}

void SpecialSaleHomeButton::Tick() {
  // An offer that is over takes the whole object away, while one whose time has run out only hides
  // the button below.
  if (IsOfferOver(*saleData)) return Object().SetActive(false);
  const engine::TimeSpan left = saleData->End() - ServerTime::Now();
  SetLabel(m_timerLabel, ToClockString(left));
  if (left <= engine::TimeSpan()) SetShown(button, false);
}

// The first matching flag wins: an offer with both mustShowGamePopUp and mustShowInCollectionShop
// opens the popup and raises no event. With none of the three set, a click does nothing.
void SpecialSaleHomeButton::ClickBehaviour() {
  if (!saleData) return;
  if (saleData->mustShowGamePopUp) return OpenSalePopUp();
  if (saleData->mustShowInCollectionShop) return OnOpenShopSelected();
  if (saleData->isWumpleCollectionPlacement) OnOpenCollectionSelected();
}

void SpecialSaleHomeButton::OpenSalePopUp() {
  IPopupService& popups = *NewPopupService::Instance();
  auto* popup = popups.GetPopup<SpecialSalePopup>("SpecialSalePopup_v2");
  if (!popup) return engine::Log::Error("No SpecialSale Pop up found");
  // This has to precede the opening, so the popup comes up with this offer. It also clears the
  // popup's campaign, and none is set from here.
  popup->SetData(saleData);
  popups.OpenAndGoToFrontOfQueue(popup);
}

}  // namespace game
