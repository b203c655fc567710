/*
 * Fills one parent object with two kinds of buttons. Those of the special sales are torn down and
 * built again from the save record, while those of the campaigns stay as long as their campaign
 * does. OffersChanged renews both, and the start builds only the sales.
 */
#include "village/hud/parts/CollectionHudOffers.h"

#include <algorithm>

#include "content/records/SpecialSaleData.h"
#include "engine/resources/Template.h"
#include "foundation/collections/ListExtensions.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "store/campaigns/VEZCampaignData.h"
#include "store/campaigns/VEZCampaignManager.h"
#include "store/campaigns/VEZSaleButton.h"
#include "store/offers/SpecialSaleHomeButton.h"
#include "ui/widgets/OptionalParts.h"
#include "village/hud/CollectionShopButton.h"

namespace game {

ENGINE_COMPONENT(CollectionHudOffers);

void CollectionHudOffers::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_shopButton", m_shopButton);
  f("m_specialSaleButton", m_specialSaleButton);
  f("m_offerButton", m_offerButton);
  f("m_buttonsParent", m_buttonsParent);
}

void CollectionHudOffers::OnCreate() {
  SetInstance(this);
  VEZCampaignManager::OffersChanged.Add(this, [this](const auto& campaigns) {
    ShowOfferButtons(campaigns);
    InitializeSpecialSalesButton();
  });
}

void CollectionHudOffers::OnStart() {
  if (VuvavedSaveService::Record()) InitializeSpecialSalesButton();
}

void CollectionHudOffers::InitializeSpecialSalesButton() {
  // Ahead of the check below, so that the shop button is renewed even where sale buttons have no
  // template or parent.
  if (m_shopButton) m_shopButton->Init();  // It counts them.
  if (!m_specialSaleButton || !m_buttonsParent) return;
  for (auto* earlier : m_buttonsParent->GetAllInChildren<SpecialSaleHomeButton>(engine::Inactive::Include)) {
    // Hidden at once, so that the old button isn't seen beside the new one should its destruction
    // take effect later.
    earlier->Object().SetActive(false);
    engine::Destroy(&earlier->Object());
  }
  VuvavedPlayerData::Offers sales = VuvavedSaveService::Record()->GetAllCurrentSpecialSales();
  // Highest priority first, but each new button then goes to index 0, before the earlier ones:
  // priorities 5, 3, 1 end up in the order 1, 3, 5. Equal priorities are made in the record's
  // order.
  std::ranges::stable_sort(sales, std::greater(), [](const auto& sale) { return sale->homeElementPriority; });
  for (const auto& sale : sales) {
    if (!sale->isHomePlacement || sale->startedTime == -1) continue;
    engine::GameObject& object = engine::Instantiate(m_specialSaleButton, m_buttonsParent.Get());
    object.SetSiblingIndex(0);
    object.SetActive(true);
    auto* button = object.Get<SpecialSaleHomeButton>();
    button->SetData(sale);
    button->Init();
  }
}

// A new button would miss the end of a tap on the one before it, so what goes on keeps its own.
void CollectionHudOffers::ShowOfferButtons(const std::vector<std::shared_ptr<VEZCampaignData>>& campaigns) {
  // What remains after this is live, active and still wanted, so the search below can dereference
  // each entry. If A and B have buttons and the campaigns are now B and C, A's goes, B's stays and
  // C gets a new one.
  std::erase_if(currentOfferButtons, [&](const auto& button) {
    if (button && button->Object().IsActiveSelf() && Contains(campaigns, button->campaignData)) return false;
    SetShown(button, false);
    if (button) engine::Destroy(&button->Object());
    return true;
  });
  for (const auto& campaign : campaigns)
    if (std::ranges::none_of(currentOfferButtons,
                             [&](const auto& button) { return button->campaignData == campaign; }))
      CreateOfferButton(campaign);
}

void CollectionHudOffers::CreateOfferButton(std::shared_ptr<VEZCampaignData> campaign) {
  if (!m_offerButton || !m_buttonsParent) return;
  auto* button = engine::Instantiate(m_offerButton, m_buttonsParent.Get()).Get<VEZSaleButton>();
  button->Init(std::move(campaign));
  currentOfferButtons.push_back(button);
}

}  // namespace game
