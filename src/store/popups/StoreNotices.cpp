/*
 * Serves two notices of the store. The reward popup holds an amount from Show until a click on its
 * button pays it into the WumpleInventory. The other component opens and closes DisableIapPopup,
 * and listens to its close event for as long as it is open.
 */
#include "store/popups/StoreNotices.h"

#include "engine/canvas/Button.h"
#include "engine/canvas/Text.h"
#include "engine/objects/Methods.h"
#include "foundation/texts/Localization.h"
#include "playerdata/currency/WumpleInventory.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

ClosePopup* DisableIapPopup() {
  return NewPopupService::Instance()->GetPopup<ClosePopup>("DisableIapPopup");
}

}  // namespace

ENGINE_COMPONENT(OfferWallRewardPopup);
ENGINE_COMPONENT(OpenDisableIapPopup);

void OfferWallRewardPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("m_claimButton", m_claimButton);
  f("amountText", amountText_);
}

void OfferWallRewardPopup::Show(int rewardValue) {
  auto* popup = NewPopupService::Instance()->GetPopup<OfferWallRewardPopup>("OfferWallRewardPopup");
  // The popup may not be available, and then nothing is shown or kept.
  if (!popup) return;
  popup->rewardValue = rewardValue;
  popup->amountText_->SetText(Localization::ConvertInt(rewardValue));
  if (!popup->IsOn()) NewPopupService::Instance()->OpenAndCloseOthers(popup);
}

void OfferWallRewardPopup::OnEnable() {
  m_claimButton->Clicked.Add(this, &OfferWallRewardPopup::Claim);
  ClosePopup::OnEnable();
}

void OfferWallRewardPopup::OnDisable() {
  if (m_claimButton) m_claimButton->Clicked.Remove(this, &OfferWallRewardPopup::Claim);
  ClosePopup::OnDisable();
}

void OfferWallRewardPopup::Claim() {
  if (rewardValue <= 0) return;
  NewPopupService::Instance()->ClosePopup(this);
  // The amount is set to 0 before the coins are added, so one reward is paid once: with 25, the
  // first click pays 25, and a second finds 0 and returns above.
  WumpleInventory::AddCoins(std::exchange(rewardValue, 0), CoinEffector::OTHER, {}, true);
}

void OpenDisableIapPopup::Methods(engine::Methods& m) {
  Component::Methods(m);
  m("OpenPopup", &OpenDisableIapPopup::OpenPopup);
  m("ClosePopup", &OpenDisableIapPopup::ClosePopup);
}

void OpenDisableIapPopup::OpenPopup() {
  auto* popup = DisableIapPopup();
  if (!popup) return;
  // Added before the popup opens, so that closing it from within also ends in ClosePopup, which
  // removes the handler.
  popup->CloseEvent.AddIfNew(this, &OpenDisableIapPopup::ClosePopup);
  NewPopupService::Instance()->OpenAndGoToFrontOfQueue(popup);
}

void OpenDisableIapPopup::ClosePopup() {
  auto* popup = DisableIapPopup();
  if (!popup) return;
  // Removed before the popup is closed, so that its close event can't call this method again.
  popup->CloseEvent.Remove(this, &OpenDisableIapPopup::ClosePopup);
  NewPopupService::Instance()->ClosePopup(popup);
}

}  // namespace game
