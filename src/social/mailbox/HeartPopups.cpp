/*
 * Runs two popups that offer a refill of lives, on a common base with the price, the connecting
 * offer and its button. The village popup is given its price and reward state through
 * UpdatePopupData, while the other looks up its price as the intro starts. Both refresh on update,
 * since lives may arrive while they are open: one its accept button, the other its hearts, title
 * and countdown. They only raise events, and leave the buying to the listener.
 */
#include "social/mailbox/HeartPopups.h"

#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "engine/canvas/Button.h"
#include "events/hearts/UnlimitedHeartsEventManager.h"
#include "foundation/texts/Localization.h"
#include "foundation/texts/TimeSpanExtensions.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/lives/HeartService.h"
#include "services/consent/PlayerConsent.h"
#include "social/mailbox/MailboxPopup.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(BuyHeartRefillPopup);
ENGINE_COMPONENT(NoHeartsPopup);

void HeartOfferPopup::Fields(engine::Fields& f) {
  ConfirmCancelPopup::Fields(f);
  f("attachPoint", attachPoint);
  f("m_neverFacebookObject", m_neverFacebookObject);
  f("m_regularObject", m_regularObject);
  f("m_facebookButton", m_facebookButton);
  f("m_heartsCostText", m_heartsCostText);
}

void HeartOfferPopup::ShowIncentive(bool isEarned) {
  // The offer goes to a player who has not earned the reward and is not a minor. Everyone else
  // gets the regular object, so exactly one of the two is shown.
  const bool show = !isEarned && !PlayerConsent::IsMinor();
  SetShown(m_neverFacebookObject, show);
  SetShown(m_regularObject, !show);
}

// An event's unlimited lives may have begun meanwhile, and are free.
void HeartOfferPopup::OnConfirmClicked() {
  // Comes before the base call, which passes the confirmation on, so that its listener finds the
  // event already joined.
  UnlimitedHeartsEventManager::Join();
  ConfirmCancelPopup::OnConfirmClicked();
}

void HeartOfferPopup::OnEnable() {
  ConfirmCancelPopup::OnEnable();
  if (m_facebookButton) m_facebookButton->Clicked.Add(this, &HeartOfferPopup::HandleFacebookButtonClick);
}

void HeartOfferPopup::OnDisable() {
  if (m_facebookButton) m_facebookButton->Clicked.Remove(this, &HeartOfferPopup::HandleFacebookButtonClick);
  ConfirmCancelPopup::OnDisable();
}

// --- in the village ---

void BuyHeartRefillPopup::Fields(engine::Fields& f) {
  HeartOfferPopup::Fields(f);
  f("m_sendButton", m_sendButton);
  f("m_acceptButton", m_acceptButton);
  f("m_playerCoins", m_playerCoins);
}

void BuyHeartRefillPopup::UpdatePopupData(int heartsRefillCost, bool earnedFacebookIncent) {
  ShowPrice(heartsRefillCost);
  // Unlike the price, which is shown at once, this is only kept until OnIntroStart uses it. A call
  // after the intro has started does not change the offer on show.
  m_earnedFacebookIncent = earnedFacebookIncent;
}

void BuyHeartRefillPopup::OnEnable() {
  HeartOfferPopup::OnEnable();
  // Each listener added here is removed in OnDisable; otherwise a popup switched off and on again
  // would raise the event twice for one click.
  if (m_sendButton) m_sendButton->Clicked.Add(this, &BuyHeartRefillPopup::DispatchSendEvent);
  if (m_acceptButton) m_acceptButton->Clicked.Add(this, &BuyHeartRefillPopup::DispatchAcceptEvent);
}

void BuyHeartRefillPopup::OnDisable() {
  if (m_sendButton) m_sendButton->Clicked.Remove(this, &BuyHeartRefillPopup::DispatchSendEvent);
  if (m_acceptButton) m_acceptButton->Clicked.Remove(this, &BuyHeartRefillPopup::DispatchAcceptEvent);
  HeartOfferPopup::OnDisable();
}

void BuyHeartRefillPopup::OnIntroStart() {
  HeartOfferPopup::OnIntroStart();
  ShowIncentive(m_earnedFacebookIncent);
  SetLabel(m_playerCoins, Localization::ConvertInt(WumpleInventory::CoinCount()));
  ShowWaitingLives();
}

void BuyHeartRefillPopup::OnUpdate() {
  HeartOfferPopup::OnUpdate();
  ShowWaitingLives();
}

void BuyHeartRefillPopup::ShowWaitingLives() {
  SetShown(m_acceptButton, *MailboxPopup::HeartsInMailbox >= 1);
}

// --- without lives ---

void NoHeartsPopup::Fields(engine::Fields& f) {
  HeartOfferPopup::Fields(f);
  f("m_fullHearts", m_fullHearts);
  f("m_titleText", m_titleText);
  f("m_playerCoinText", m_playerCoinText);
  f("m_heartTimerText", m_heartTimerText);
}

void NoHeartsPopup::CountDownFor(engine::Ref<HeartService> hearts) {
  hearts_ = hearts;
  // The lambda holds its own Ref and not the popup, so a copy of it can still be called after the
  // popup is gone. Without a service, or when that gives no waiting time, the text is "MAX".
  prettyHeartTimerDelegate = [hearts]() -> std::string {
    const auto wait = hearts ? hearts->TimeUntilNextHeart() : std::nullopt;
    return wait ? ToPrettyString(*wait) : "MAX";
  };
}

void NoHeartsPopup::ShowLives() {
  // A missing service counts as 0 lives, which picks the title for no hearts and hides all the
  // hearts.
  const int lives = hearts_ ? hearts_->HeartsRemaining() : 0;
  SetLabel(m_titleText, Localization::GetText(lives > 0 ? "Hearts_Title" : "NoHearts_Title"));
  // With 2 lives and five hearts in the list, the first two are shown and the other three hidden.
  // Lives beyond the length of the list change nothing.
  for (int i = 0; const auto& heart : m_fullHearts) SetShown(heart, i++ < lives);
}

void NoHeartsPopup::OnIntroStart() {
  ShowLives();
  ShowIncentive(EarnedFacebookIncent);
  SetLabel(m_playerCoinText, Localization::ConvertInt(WumpleInventory::CoinCount()));
  ShowPrice(GameConstants::GetInt(GameConstantsKeys::RefillHeartsCost));
  // Runs last, so that title, hearts, coins and price are in place before the base begins the
  // intro.
  HeartOfferPopup::OnIntroStart();
}

void NoHeartsPopup::OnUpdate() {
  HeartOfferPopup::OnUpdate();
  ShowLives();
  // The delegate stays empty unless CountDownFor or another caller sets it, and calling an empty
  // std::function throws. Without one, the label keeps its text.
  if (prettyHeartTimerDelegate) SetLabel(m_heartTimerText, prettyHeartTimerDelegate());
}

}  // namespace game
