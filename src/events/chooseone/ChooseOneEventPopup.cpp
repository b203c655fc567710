/*
 * Leads the player through a run of the box game: pick a box, see the prize or the bomb, and go
 * on, retry or stop. step_ says what the run waits for, and the buttons check it first, so a tap
 * at the wrong moment does nothing. A won box sets off NextStepCoroutine, which walks from Reward
 * through NextRoll and FreshBoxes back to Pick; a bomb leaves the run at Retry until the player
 * decides. The event controller holds the outcome, and the screen controllers are told of each
 * step. Since routines stop when the popup is switched off, Restore resumes from step_ alone.
 */
#include "events/chooseone/ChooseOneEventPopup.h"

#include "BubbleShooterFramework/loading/GameMusicAudioClips.h"
#include "engine/objects/Methods.h"
#include "engine/objects/World.h"
#include "engine/sound/AudioClip.h"
#include "events/chooseone/ChooseOneEventController.h"
#include "events/chooseone/ChooseOneEventManager.h"
#include "events/chooseone/screen/ChooseOneEventBoxesController.h"
#include "events/chooseone/screen/ChooseOneEventButtonsController.h"
#include "events/chooseone/screen/ChooseOneEventCharactersController.h"
#include "events/chooseone/screen/ChooseOneEventRewardsController.h"
#include "events/chooseone/screen/ChooseOneEventRollCounterUI.h"
#include "foundation/logging/LogIt.h"
#include "services/ads/Advertising.h"
#include "services/analytics/Analytics.h"
#include "ui/audio/AudioManager.h"
#include "ui/popups/NewPopupService.h"

namespace game {

ENGINE_COMPONENT(ChooseOneEventPopup);

void ChooseOneEventPopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("rewardTime", rewardTime);
  f("characterChangeTime", characterChangeTime);
  f("resetBoxTime", resetBoxTime);
  f("characterTextTime", characterTextTime);
  f("m_musicClip", m_musicClip);
  f("m_menuMusicClip", m_menuMusicClip);
}

void ChooseOneEventPopup::Methods(engine::Methods& m) {
  ClosePopup::Methods(m);
  m("OpenBox", &ChooseOneEventPopup::OpenBox);
  m("GiveUpButton", &ChooseOneEventPopup::GiveUpButton);
  m("ContinuePlayingButton", &ChooseOneEventPopup::ContinuePlayingButton);
  m("ClaimRewardsButton", &ChooseOneEventPopup::ClaimRewardsButton);
  m("RetryButton", &ChooseOneEventPopup::RetryButton);
  m("WatchVideoRetry", &ChooseOneEventPopup::WatchVideoRetry);
}

// --- coming, and coming back ---

void ChooseOneEventPopup::OnCreate() {
  ClosePopup::OnCreate();
  // Leaving the scene ends the run even if the popup itself is not destroyed at that moment.
  engine::World::Instance().SceneUnloaded.Add(this, &ChooseOneEventPopup::OnSceneLeft);
}

void ChooseOneEventPopup::OnIntroStart() {
  ClosePopup::OnIntroStart();
  // A run is already going, so this is a return from behind another popup, not a first opening.
  // The video flag is cleared because retrying, claiming and giving up are all refused while it is
  // set.
  if (step_ != Step::NoRun) Restore();
  watchingVideo = false;
  if (m_musicClip) AudioManager::Instance().PlayBackgroundMusic(m_musicClip);
}

void ChooseOneEventPopup::OnIntroEnd() {
  ClosePopup::OnIntroEnd();
  // Around a preview there is no game to play in.
  if (step_ == Step::NoRun && NewPopupService::Instance()) StartEvent();
}

void ChooseOneEventPopup::StartEvent() {
  _eventController = ChooseOneEventManager::EventController();
  if (_eventController) _eventController->StartEvent();
  // The controller's StartEvent reports no failure, so its state is asked instead. step_ is still
  // NoRun here, and closing therefore has no run to end.
  if (!ChooseOneEventManager::IsRunActive()) {
    LogIt::Warn(this, "There is no box game that can be played.");
    return NewPopupService::Instance()->ClosePopup(this);
  }
  Analytics::FizzorEvent("started");
  openBoxes = 0;
  step_ = Step::Pick;
  isAskingToStop_ = false;
  InitControllers();
}

void ChooseOneEventPopup::InitControllers() {
  // GetOrAdd takes a controller that is already on the object, so a second run doesn't add another
  // set.
  boxesController = &Object().GetOrAdd<ChooseOneEventBoxesController>();
  charactersController = &Object().GetOrAdd<ChooseOneEventCharactersController>();
  rewardsController = &Object().GetOrAdd<ChooseOneEventRewardsController>();
  buttonsController = &Object().GetOrAdd<ChooseOneEventButtonsController>();
  counterController = &Object().GetOrAdd<ChooseOneEvenCounterController>();
  boxesController->In();
  charactersController->In();
  rewardsController->In();
  buttonsController->In();
  counterController->In();
}

void ChooseOneEventPopup::Restore() {
  charactersController->Restore();
  counterController->Restore();
  if (step_ == Step::Pick) return boxesController->Idle();
  // The routine was lost when the popup was switched off. A new one skips the steps already taken,
  // though the wait it was in begins again. IsOpeningBox relies on Reward, NextRoll and FreshBoxes
  // being the last values of Step.
  if (IsOpeningBox()) {
    StartRoutine(NextStepCoroutine());
    return;
  }
  // Only Retry is left here: the bomb is shown again in the box that was opened, and the ways to
  // go on are offered anew.
  boxesController->Restore(lastIndexOpened);
  buttonsController->OfferVideo();
}

// --- a box ---

void ChooseOneEventPopup::OpenBox(int boxIndex) {
  if (step_ != Step::Pick || isAskingToStop_) return;
  const bool isBomb = _eventController->bombRoll;
  // Leaving Pick at once makes a quick second tap on another box fall through the check above.
  step_ = isBomb ? Step::Retry : Step::Reward;
  lastIndexOpened = boxIndex;
  // Told before the waits begin, so the prize has been passed on even if the popup is switched off
  // during rewardTime.
  if (!isBomb) rewardsController->Win(_eventController->rollReward);
  boxesController->SelectBox(boxIndex);
  buttonsController->SelectBox(isBomb);
  if (isBomb) return charactersController->Fail();
  StartRoutine(NextStepCoroutine());
}

// With the default times, a won box takes three seconds to reach the next pick. Begun again at
// FreshBoxes, the routine waits for resetBoxTime alone. After each wait step_ is checked anew,
// because the run may have been claimed or ended meanwhile.
engine::Routine ChooseOneEventPopup::NextStepCoroutine() {
  if (step_ == Step::Reward) {
    co_await engine::Seconds(rewardTime);
    if (step_ != Step::Reward) co_return;
    rewardsController->SelectBox(_eventController->rollReward);
    step_ = Step::NextRoll;
  }
  if (step_ == Step::NextRoll) {
    co_await engine::Seconds(characterChangeTime);
    if (step_ == Step::NextRoll) NextStep();
  }
  co_await engine::Seconds(resetBoxTime);
  // Also the way out after the last roll, when NextStep has claimed the rewards and step_ is
  // NoRun.
  if (step_ != Step::FreshBoxes) co_return;
  step_ = Step::Pick;
  boxesController->NextStep();
  counterController->NextStep(_eventController->IsWenlaRoll());
  charactersController->Idle();
}

void ChooseOneEventPopup::NextStep() {
  // ThereAreMoreRolls moves on as well as answering, so it must be called just once per won box,
  // and before NextRoll draws. The last win isn't counted: three rolls, all won, leave openBoxes
  // at 2.
  if (!_eventController->ThereAreMoreRolls()) return ClaimRewardsButton();
  ++openBoxes;
  _eventController->NextRoll();
  step_ = Step::FreshBoxes;
  // Asked after NextRoll, so the answer is about the new roll and not the one just won.
  charactersController->NextStage(_eventController->IsWenlaRoll());
  buttonsController->NextStep(_eventController->IsWenlaRoll());
}

// --- stopping ---

// The back key does what the button for it does, where there is one.
void ChooseOneEventPopup::OnCloseClicked() {
  if (isAskingToStop_) return ContinuePlayingButton();
  if (step_ == Step::Retry || (buttonsController && buttonsController->IsStopOffered())) GiveUpButton();
}

void ChooseOneEventPopup::GiveUpButton() {
  if (step_ == Step::NoRun || watchingVideo) return;
  // This only puts the question. Boxes can't be opened meanwhile, but step_ stays, so the run can
  // go on from the same place.
  isAskingToStop_ = true;
  buttonsController->Claim();
}

void ChooseOneEventPopup::ContinuePlayingButton() {
  // Clears the question and tells whether there was one, so a repeated tap has no effect.
  if (!std::exchange(isAskingToStop_, false)) return;
  buttonsController->Continue(step_ == Step::Retry);
  charactersController->Continue();
  if (step_ == Step::Pick) boxesController->Continue();
}

void ChooseOneEventPopup::ClaimRewardsButton() {
  if (step_ == Step::NoRun || watchingVideo) return;
  // The prizes are claimed while the run still stands. EndRun then sets NoRun, which turns away a
  // second claim.
  rewardsController->Claim(openBoxes);
  EndRun();
  buttonsController->Exit();
  rewardsController->Exit();
  counterController->Exit();
  boxesController->Exit();
  const auto villageMusic = GameMusicAudioClips::GetMusicForCollectionScene();
  // The village's own music goes first and the menu clip fills in where there is none. Without a
  // menu clip the music is left as it is.
  if (m_menuMusicClip)
    AudioManager::Instance().PlayBackgroundMusic(villageMusic ? villageMusic : m_menuMusicClip);
  NewPopupService::Instance()->ClosePopup(this);
}

void ChooseOneEventPopup::EndRun() {
  // Reached from a claim, from a scene change and from OnDestroy. The check on step_ lets the
  // event be ended once per run.
  if (step_ != Step::NoRun && _eventController) _eventController->EndEvent();
  step_ = Step::NoRun;
  isAskingToStop_ = watchingVideo = false;
}

// --- after a bomb ---

void ChooseOneEventPopup::RetryButton() {
  if (step_ != Step::Retry || watchingVideo) return;
  // Too little money leaves step_ at Retry, so the player can try again after the shop. Restore
  // brings back the boxes and the counter that leave here.
  if (!_eventController->TryPayForRetry()) {
    boxesController->Exit();
    counterController->Exit();
    return OnOpenShopClicked();
  }
  RetryRoll(true);
  Analytics::FizzorEvent("continued");
}

void ChooseOneEventPopup::RetryRoll(bool addRetry) {
  step_ = Step::Pick;
  isAskingToStop_ = false;
  buttonsController->Retry();
  boxesController->Retry();
  charactersController->Retry();
  counterController->Restore();
  _eventController->RetryRoll(addRetry);
}

void ChooseOneEventPopup::WatchVideoRetry() {
  if (step_ != Step::Retry || watchingVideo) return;
  // The popup may be gone by the time the video ends, so the callback holds a reference that it
  // can test.
  const auto finished = [popup = engine::Ref(this)](bool didWatch) {
    if (popup) popup->HandleRewardedVideoWatched(didWatch);
  };
  // The buttons are locked only if a video has really begun.
  watchingVideo =
      Advertising::PlayRewardedVideo(AdLocation::FIZZOPRANKEVENT, "fizzoPrankEventContinue", finished);
}

void ChooseOneEventPopup::HandleRewardedVideoWatched(bool success) {
  watchingVideo = false;
  // The run may have moved on before the answer comes, for instance by a paid retry after the
  // popup came back. Another redraw would then replace a roll already in play.
  if (!success || step_ != Step::Retry) return;
  RetryRoll(true);
}

}  // namespace game
