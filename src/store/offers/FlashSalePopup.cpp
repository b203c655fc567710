/*
 * Presents one flash sale and runs its purchase through a seller of its own. SetData has to come
 * first, since it stores the sale that ShowBoosters and Buy read. A purchase that is settled
 * raises DoneEvent only after a second popup, the reward sequence or the failure notice, has
 * ended, whereas closing the popup by hand raises it at once.
 */
#include "store/offers/FlashSalePopup.h"

#include "content/records/GameConstantsUtils.h"
#include "content/records/RewardData.h"
#include "content/tables/IconDatabase.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/data/Format.h"
#include "engine/files/Preferences.h"
#include "foundation/texts/Localization.h"
#include "progression/rewards/RewardSequencePopup.h"
#include "store/offers/FlashSale.h"
#include "store/purchases/PurchaseService.h"
#include "ui/popups/NewPopupService.h"
#include "ui/popups/PopupWaits.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(FlashSalePopup);

void FlashSalePopup::Fields(engine::Fields& f) {
  ConfirmCancelPopup::Fields(f);
  f("m_coinAmount", m_coinAmount);
  f("m_boosterQuantity", m_boosterQuantity);
  f("m_discountText", m_discountText);
  f("m_priceText", m_priceText);
  f("m_boosterIcons", m_boosterIcons);
  f("m_iconDatabase", m_iconDatabase);
  f("m_buyButton", m_buyButton);
}

void FlashSalePopup::OnCreate() {
  ConfirmCancelPopup::OnCreate();
  if (m_buyButton) m_buyButton->Clicked.Add(this, &FlashSalePopup::Buy);
}

void FlashSalePopup::SetData(std::shared_ptr<FlashSaleIAMData> sale) {
  using engine::Preferences;
  m_flashSaleIamData = sale;
  Preferences::SetInt(FlashSaleIAMData::kViewCountKey,
                      Preferences::GetInt(FlashSaleIAMData::kViewCountKey) + 1);
  Preferences::SaveSoon();
  SetLabel(m_coinAmount,
           engine::Format(Localization::GetText("FlashSale_Coins"), Localization::ConvertInt(sale->coins)));
  SetLabel(m_discountText, Localization::GetText(sale->discountKey));
  SetLabel(m_priceText, PurchaseService::Instance().GetProductPrice(ProductIdOf(sale->sku)));
  ShowBoosters();
}

// From the last icon to the first.
void FlashSalePopup::ShowBoosters() {
  // Icons are filled from the back: with three icons and two kinds of booster, the third and
  // second are used and the first is hidden by the loop below.
  auto icon = m_boosterIcons.rbegin();
  int largest = 0;
  for (const auto& [kind, amount] : m_flashSaleIamData->boosterRewards) {
    // Kinds beyond the number of icons get no picture, and their amounts don't count towards the
    // label.
    if (icon == m_boosterIcons.rend()) break;
    (*icon)->SetSprite(m_iconDatabase->GetIcon(kind));
    SetShown(*icon++, true);
    largest = std::max(largest, amount);
  }
  for (; icon != m_boosterIcons.rend(); ++icon) SetShown(*icon, false);
  // One label serves all icons, so it shows the largest amount: 1 and 3 give "x3". Without
  // boosters it is cleared.
  SetLabel(m_boosterQuantity, largest > 0 ? "x" + std::to_string(largest) : "");
}

void FlashSalePopup::Buy() {
  // The button is connected at creation, so a tap can arrive before SetData.
  if (!m_flashSaleIamData) return;
  // The result handler keeps this copy, so the goods it shows are those sold even if SetData has
  // replaced the sale meanwhile.
  const StoreItemData goods = m_flashSaleIamData->ToStoreItem();
  seller_.Sell({.goods = goods,
                .offerId = {},
                .coins = m_flashSaleIamData->coins,
                .placement = "FlashSalePopup",
                .counterKey = FlashSaleIAMData::kPurchaseCountKey},
               [this, goods](bool wasSuccessful) {
                 if (wasSuccessful) return ShowGoods(goods);
                 seller_.ShowFailure(Opening::CloseOthers, [this] { DoneEvent(); });
               });
}

void FlashSalePopup::ShowGoods(const StoreItemData& goods) {
  // This only displays the goods; granting them belongs to the callback in OfferSeller::Sell.
  NewPopupService::Instance()->ClosePopup(this);
  RewardData reward;
  reward.boosters = GameConstantsUtils::CreateBoosterToupleInStoreItemData(goods);
  RewardSequencePopup::ShowReward({RewardSequenceType::IAP, ChestType::None, reward}, this,
                                  [this] { DoneEvent(); });
}

void FlashSalePopup::OnCloseClicked() {
  ConfirmCancelPopup::OnCloseClicked();
  NewPopupService::Instance()->ClosePopup(this);
  DoneEvent();
}

}  // namespace game
