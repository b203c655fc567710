/*
 * Switches between the panels of buttons as a run goes on, and decides when the video button is
 * offered. After a bomb, SelectBox() fills in the remark and the price of going on from the run's
 * data. The routine held in video_ shows and hides the video button; it loops without an end of
 * its own, so it is stopped before another one is started. In() must run first, as it sets the
 * controller and the animator.
 */
#include "events/chooseone/screen/ChooseOneEventButtonsController.h"

#include <optional>
#include <utility>

#include "engine/animation/Animator.h"
#include "events/chooseone/ChooseOneEventController.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "events/chooseone/screen/ChooseOneEventCharactersController.h"
#include "playerdata/record/VuvavedPlayerData.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/ads/Advertising.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(ChooseOneEventButtonsController);

void ChooseOneEventButtonsController::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("panelButtonContent", panelButtonContent);
  f("claimButton", claimButton);
  f("continueButtonContent", continueButtonContent);
  f("watchVideoButton", watchVideoButton);
  f("continueButtonPrice", continueButtonPrice);
  f("spriteCoin", spriteCoin);
  f("spriteBerry", spriteBerry);
  f("bomb1Text", bombTexts[0]);
  f("bomb2Text", bombTexts[1]);
  f("bomb3Text", bombTexts[2]);
  f("bomb4Text", bombTexts[3]);
  f("giveUpButtonContent", giveUpButtonContent);
  f("claimingText", claimingText);
}

void ChooseOneEventButtonsController::In() {
  eventController = ChooseOneEventManager::EventController();
  animator = Object().Get<engine::Animator>();
  ShowPlay(false);
}

void ChooseOneEventButtonsController::ShowOnly(const engine::Ref<engine::GameObject>& panel) {
  for (const auto& each : {panelButtonContent, continueButtonContent, giveUpButtonContent})
    SetShown(each, each == panel);
}

void ChooseOneEventButtonsController::ShowPlay(bool canClaim) {
  ShowOnly(panelButtonContent);
  SetShown(watchVideoButton, false);
  SetShown(claimButton, canClaim);
}

void ChooseOneEventButtonsController::Idle() {
  ShowPlay(!eventController->IsWenlaRoll());
  video_.Stop();
  // With false the routine offers nothing: after its wait it hides the button, fires VideoOut once
  // and then stays idle.
  video_ = StartRoutine(EnableVideoCoroutine(false));
}

void ChooseOneEventButtonsController::SelectBox(bool bomb) {
  // IsStopOffered() reads the state of this button, so from here on it says no, until ShowPlay()
  // shows the button again.
  SetShown(claimButton, false);
  if (!bomb) return;
  const std::string remark = RandomRemark(eventController->GetCurrentEvent()->fizzoBombText);
  if (!remark.empty())
    for (const auto& text : bombTexts) SetLabel(text, remark);

  ShowOnly(continueButtonContent);
  // A bomb needs retry data for the present try, because the price is read from it without a
  // check.
  const ChooseOneEventRetryData& price = *eventController->GetActualRetryData();
  SetLabel(continueButtonPrice, std::to_string(price.cost));
  SetShown(spriteCoin, price.type == RetryType::Coin);
  SetShown(spriteBerry, price.type == RetryType::Berries);
  OfferVideo();
}

void ChooseOneEventButtonsController::OfferVideo() {
  // Counts of 0 and 1 pass as the first run of the day; from 2 on there is no video.
  const bool isFirstRunToday = VuvavedSaveService::Record()->retryTimesChooseOneEvent < 2;
  video_.Stop();
  video_ = StartRoutine(EnableVideoCoroutine(eventController->retriesUsed == 0 && isFirstRunToday));
}

engine::Routine ChooseOneEventButtonsController::EnableVideoCoroutine(bool enable) {
  co_await engine::Seconds(0.5f);
  // The network may come and go while the player thinks it over.
  for (std::optional<bool> shown;; co_await engine::NextFrame()) {
    const bool isReady = enable && Advertising::IsVideoOffered(AdLocation::FIZZOPRANKEVENT) &&
                         ChooseOneEventManager::IsEventActiveAndEnable();
    // An empty optional equals neither true nor false, so the first pass sets the button and fires
    // a trigger in either case. After that only a change counts: an offer that lasts 100 frames
    // gives one VideoIn, and one VideoOut when it goes.
    if (std::exchange(shown, isReady) == isReady) continue;
    SetShown(watchVideoButton, isReady);
    animator->SetTrigger(isReady ? "VideoIn" : "VideoOut");
  }
}

void ChooseOneEventButtonsController::Claim() {
  ShowOnly(giveUpButtonContent);
  animator->SetTrigger("FizzoRewardsIn");
  const std::string remark = RandomRemark(eventController->GetCurrentEvent()->fizzoOutText);
  // Without a remark the label keeps the text it has.
  if (!remark.empty()) SetLabel(claimingText, remark);
}

void ChooseOneEventButtonsController::Continue(bool afterBomb) {
  animator->SetTrigger("FizzoRewardsOut");
  // SelectBox() has already filled the panel for a bomb, and Claim() has left the video routine
  // running, so showing the panel is enough. Otherwise Idle() sets up play again and replaces the
  // routine.
  afterBomb ? ShowOnly(continueButtonContent) : Idle();
}

void ChooseOneEventButtonsController::Exit() {
  animator->SetTrigger("FizzoRewardsOut");
  animator->SetTrigger("End");
  // Left running, the routine could show the video button again after the run is over.
  video_.Stop();
  ShowPlay(false);
}

}  // namespace game
