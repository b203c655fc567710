/*
 * Keeps a panel up to date by polling: every update asks for the prices again and switches the
 * panel off once its offer is over. Derived panels set the offer and implement Buy.
 */
#include "store/offers/OfferPanel.h"

#include "content/records/SpecialSaleData.h"
#include "engine/canvas/Button.h"
#include "store/offers/OfferArt.h"

namespace game {

void OfferPanel::Fields(engine::Fields& f) {
  Component::Fields(f);
  face_.Fields(f);
  f("m_backgroundImage", m_backgroundImage);
}

void OfferPanel::OnCreate() {
  if (face_.m_buyButton) face_.m_buyButton->Clicked.Add(this, &OfferPanel::Buy);
}

void OfferPanel::OnUpdate() {
  if (!m_specialSaleData) return;
  face_.ShowPrices(*m_specialSaleData);
  if (IsOfferOver(*m_specialSaleData)) Object().SetActive(false);
}

}  // namespace game
