/*
 * Fills the popup with a booster's price, texts and icon, and switches it between a normal
 * purchase and a gift. SetupFTUEMode comes first, since DisplayBooster reads the flag for the
 * price and OnIntroStart for the layout; OnDisable clears it. The coin count is read anew at each
 * stage of opening and closing.
 */
#include "store/coins/BuyBoosterPopup.h"

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "content/tables/BoosterDatabase.h"
#include "content/tables/IconDatabase.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "foundation/texts/Localization.h"
#include "playerdata/currency/WumpleInventory.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(BuyBoosterPopup);

void BuyBoosterPopup::Fields(engine::Fields& f) {
  ConfirmCancelPopup::Fields(f);
  f("m_boosterNameText", m_boosterNameText);
  f("m_boosterCoinCostText", m_boosterCoinCostText);
  f("m_strikeOutCoinText", m_strikeOutCoinText);
  f("m_boosterBlurbText", m_boosterBlurbText);
  f("m_playerCoinCountText", m_playerCoinCountText);
  f("m_ingameMoreBubblesQuantityText", m_ingameMoreBubblesQuantityText);
  f("m_boosterQuantityText", m_boosterQuantityText);
  f("m_boosterIconImage", m_boosterIconImage);
  f("m_iconDatabase", m_iconDatabase);
  f("m_boosterDatabase", m_boosterDatabase);
  f("m_baseGroup", m_baseGroup);
  f("m_ftueGroup", m_ftueGroup);
  f("purse", purse_);
  f("m_ftueButton", m_ftueButton);
  f("attachPoint", attachPoint);
}

void BuyBoosterPopup::DisplayBooster(BoosterType boost, int quantity, int overridePrice) {
  const bool isOverridden = overridePrice >= 1;
  const int price = isOverridden ? overridePrice : m_boosterDatabase->GetCoinCost(boost);
  const int sale = isOverridden ? 0 : m_boosterDatabase->GetCoinCostSale(boost);
  // A cost of 100 with a sale of 80 shows 80, with 100 struck out; an override of 50 shows 50 and
  // nothing struck out. A gift shows 0 in either case.
  price_.Show(m_boosterCoinCostText, m_isFtueMode ? 0 : sale >= 1 ? sale : price);
  SetShown(m_strikeOutCoinText, sale >= 1);
  SetLabel(m_strikeOutCoinText, Localization::ConvertInt(price));

  SetLabel(m_boosterNameText, m_boosterDatabase->GetLocalizedName(boost));
  SetLabel(m_boosterBlurbText, m_boosterDatabase->GetLocalizedDescription(boost));
  m_boosterIconImage->SetSprite(m_iconDatabase->GetIcon(boost));
  UpdatePlayerCoinCount();

  SetShown(m_ingameMoreBubblesQuantityText, boost == BoosterType::MoreBubblesInGame);
  // Kept for every booster, as ExtraShots hands it out; only the label depends on the kind.
  extraShots_ = GameConstants::GetInt(GameConstantsKeys::MoreBubblesInGameQuantity);
  SetLabel(m_ingameMoreBubblesQuantityText, "+" + std::to_string(extraShots_));
  SetShown(m_boosterQuantityText, quantity > 1);
  SetLabel(m_boosterQuantityText, Localization::ConvertInt(quantity));
}

// Call it after DisplayBooster, which writes its own description into the same text.
void BuyBoosterPopup::SetBlurb(const std::string& text) {
  SetLabel(m_boosterBlurbText, text);
}

void BuyBoosterPopup::UpdatePlayerCoinCount() {
  SetLabel(m_playerCoinCountText, Localization::ConvertInt(WumpleInventory::CoinCount()));
}

void BuyBoosterPopup::UpdateUILayout() {
  SetShown(closeButton, !m_isFtueMode);
  SetShown(m_baseGroup, !m_isFtueMode);
  SetShown(m_ftueGroup, m_isFtueMode);
  SetShown(purse_, !m_isFtueMode);
  // Otherwise the back button would be a way around taking the gift.
  dismissOnBackButton = !m_isFtueMode;
}

void BuyBoosterPopup::OnEnable() {
  ConfirmCancelPopup::OnEnable();
  // Paired with the removal in OnDisable, so that handlers don't pile up over several showings.
  if (m_ftueButton) m_ftueButton->Clicked.Add(this, &BuyBoosterPopup::TakeGift);
}

void BuyBoosterPopup::OnDisable() {
  if (m_ftueButton) m_ftueButton->Clicked.Remove(this, &BuyBoosterPopup::TakeGift);
  ConfirmCancelPopup::OnDisable();
  // Reset for the next showing; left set, it would show the next booster at price 0.
  m_isFtueMode = false;
}

void BuyBoosterPopup::OnIntroStart() {
  UpdatePlayerCoinCount();
  // Comes before the base class starts the intro, so that the layout of an earlier showing doesn't
  // appear in it.
  UpdateUILayout();
  ConfirmCancelPopup::OnIntroStart();
}

void BuyBoosterPopup::OnIntroEnd() {
  UpdatePlayerCoinCount();
  ConfirmCancelPopup::OnIntroEnd();
  LetSettle();
}

void BuyBoosterPopup::OnOutroStart() {
  UpdatePlayerCoinCount();
  ConfirmCancelPopup::OnOutroStart();
}

void BuyBoosterPopup::OnOutroEnd() {
  UpdatePlayerCoinCount();
  ConfirmCancelPopup::OnOutroEnd();
}

}  // namespace game
