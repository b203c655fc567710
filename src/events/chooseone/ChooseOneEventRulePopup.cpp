/*
 * Offers a start of the box game, free or paid, and keeps the offer up to date. Once the popup is
 * open, CountdownForLegacy calls Init every second, which works out price_ from the starts of the
 * day and shows the matching button. The buttons go by price_, not by what is visible, so a tap on
 * an offer that has just changed is ignored.
 */
#include "events/chooseone/ChooseOneEventRulePopup.h"

#include <algorithm>

#include "engine/objects/Methods.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "events/chooseone/DailyStarts.h"
#include "events/chooseone/RunPrizes.h"
#include "foundation/texts/TimeSpanExtensions.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "ui/popups/NewPopupService.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(ChooseOneEventRulePopup);

void ChooseOneEventRulePopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("freeButton", freeButton);
  f("payButton", payButton);
  f("waitingNote", waitingNote);
  f("priceText", priceText);
  f("timerText", timerText);
  f("spriteCoin", spriteCoin);
  f("spriteBerry", spriteBerry);
}

void ChooseOneEventRulePopup::Methods(engine::Methods& m) {
  ClosePopup::Methods(m);
  m("StartButton", &ChooseOneEventRulePopup::StartButton);
  m("StartPayButton", &ChooseOneEventRulePopup::StartPayButton);
}

void ChooseOneEventRulePopup::Init() {
  VuvavedPlayerData* record = VuvavedSaveService::Record();
  if (!record) return;  // A preview has no player.
  DailyStarts starts(*record);
  // Must come before the count is read, or the starts of an earlier day would still cost the
  // player the free one.
  starts.ApplyDailyReset();
  const ChooseOneEventData* event = ChooseOneEventManager::GetCurrentEvent();
  price_.reset();
  // With three prices, the second start of a day costs entry 1, the third entry 2, and all later
  // ones entry 2 again. GetCurrentEvent returns only playable events, so the list has a last
  // entry.
  if (event && starts.Count() > 0)
    price_ = event->tryCostList[std::min<std::size_t>(starts.Count(), event->tryCostList.size() - 1)];
  SetShown(waitingNote, !event);
  SetShown(freeButton, event && !price_);
  SetShown(payButton, price_.has_value());
  if (!price_) return;
  SetLabel(priceText, std::to_string(price_->cost));
  SetLabel(timerText, ToClockString(starts.TimeLeft()));
  SetShown(spriteCoin, price_->type == RetryType::Coin);
  SetShown(spriteBerry, price_->type == RetryType::Berries);
}

void ChooseOneEventRulePopup::StartButton() {
  if (!price_) CloseAndSendEvent();
}

void ChooseOneEventRulePopup::StartPayButton() {
  if (!price_) return;
  // Midnight may have passed since the countdown last looked.
  const bool isFreeByNow = DailyStarts(*VuvavedSaveService::Record()).TimeLeft() <= engine::TimeSpan();
  if (!isFreeByNow) {
    if (!price_->TryPay()) return OnOpenShopClicked();
    // What was paid is kept like a prize: if the run comes to nothing, PayBrokenOffRun can give it
    // back.
    RunPrizes::Keep(price_->AsReward());
  }
  // With the price gone, a second tap on the pay button charges nothing.
  price_.reset();
  CloseAndSendEvent();
}

void ChooseOneEventRulePopup::OnIntroEnd() {
  ClosePopup::OnIntroEnd();
  // Stops a countdown from an earlier opening, so that two never run side by side.
  countdown_.Stop();
  countdown_ = StartRoutine(CountdownForLegacy());
}

// What the player has tapped stays as it is while the popup goes.
void ChooseOneEventRulePopup::OnOutroStart() {
  ClosePopup::OnOutroStart();
  countdown_.Stop();
}

void ChooseOneEventRulePopup::OnCloseClicked() {
  ClosePopup::OnCloseClicked();
  NewPopupService::Instance()->ClosePopup(this);
}

engine::Routine ChooseOneEventRulePopup::CountdownForLegacy() {
  while (true) {
    // Runs before the first wait, so the offer is right as soon as the countdown starts. The loop
    // has no end of its own; countdown_ stops it.
    Init();
    co_await engine::Seconds(1);
  }
}

}  // namespace game
