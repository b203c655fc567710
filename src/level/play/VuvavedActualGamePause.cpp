/*
 * Handles what interrupts an attempt: the pause popup, a lack of lives, the coin store, gifts from
 * message links and the app going to the background. The no-hearts popup leads to ReplayLostLevel
 * once there is a life, or back to the lose popup on Cancel. While the app is away, absence_ holds
 * what was taken as if the level were lost. EndAbsence gives it back, and has to run before a loss
 * or a quit is booked, or the player would pay twice.
 */
#include <algorithm>

#include "BubbleShooterFramework/data/UserLevelStats.h"
#include "BubbleShooterFramework/loading/LoadingScreen.h"
#include "content/tables/IconDatabase.h"
#include "engine/objects/World.h"
#include "events/minimap/MinimapEventManager.h"
#include "foundation/constants/GameConstants.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/TimeSpanExtensions.h"
#include "level/play/VuvavedActualGame.h"
#include "level/popups/LevelInfoBoosterHud.h"
#include "level/popups/PausePopup.h"
#include "level/popups/RewardedVideoAttachment.h"
#include "playerdata/currency/WumpleInventory.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/boosters/StartBoosters.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "services/ads/Advertising.h"
#include "services/analytics/Analytics.h"
#include "services/identity/social/FacebookLoginFlowController.h"
#include "services/messages/IAM.h"
#include "store/coins/HeartPopups.h"
#include "store/flow/CoinStoreFlowController.h"
#include "store/popups/PurchaseSuccessPopup.h"
#include "story/links/Deeplinks.h"
#include "ui/audio/AudioManager.h"
#include "ui/popups/IPopupService.h"

namespace game {

// --- the pause ---

// Only while the player aims: a turn that runs on behind the popup could end the level.
void VuvavedActualGame::Pause() {
  // A popup that is open or still moving holds the pause back, so the two don't collide.
  if (popupService->IsAnyPopupOpen() || popupService->IsTransitioning()) return;
  if (vuvavedShooter->TurnCount > 0 && vuvavedShooter->InputEnabled()) ShowPausePopup(true);
}

void VuvavedActualGame::ShowPausePopup(bool on) {
  auto* popup = popupService->GetPopup<PausePopup>("PausePopup");
  // Closing resumes the shooter, so whatever opens next and needs it still must pause it again, as
  // the quit confirmation does.
  on ? vuvavedShooter->Pause() : vuvavedShooter->Resume();
  if (on) popup->SetLevelIndex(levelIndex);
  Listen(on, popup->SfxToggleEvent, &VuvavedActualGame::OnPausePopupSfxToggled);
  Listen(on, popup->BgmToggleEvent, &VuvavedActualGame::OnPausePopupBgmToggled);
  Listen(on, popup->QuitEvent, &VuvavedActualGame::OnPausePopupQuitClicked);
  Listen(on, popup->CloseEvent, &VuvavedActualGame::ClosePausePopup);
  Show(on, popup);
}

void VuvavedActualGame::OnPausePopupSfxToggled(bool isOn) {
  AudioManager::Instance().SetSoundEffectsVolume(isOn ? 1 : 0);
}

void VuvavedActualGame::OnPausePopupBgmToggled(bool isOn) {
  AudioManager::Instance().SetBackgroundMusicVolume(isOn ? 1 : 0);
}

void VuvavedActualGame::OnPausePopupQuitClicked() {
  ClosePausePopup();
  // After a shot, leaving can cost a life and needs a confirmation. Before it, the player leaves
  // free of charge and gets the boosters back.
  if (HasShot()) return OpenQuitConfirmationPopup();
  // An open absence may have refunded the boosters already. Ending it removes them, so
  // RefundBoosters below leaves them added just once: for 2 used, +2, -2, +2.
  EndAbsence();
  UserLevelStats::FinishTracking(LevelOutcome::QUIT, false);
  StopLoopingSFX();
  // The refund runs while the argument is worked out, so the boosters are in the record before
  // Save starts. The flag is true only if there were any.
  Save(!RefundBoosters().empty());
  Advertising::DestroyAdBanner();
  GoToWorldMap();
}

// --- out of lives ---

void VuvavedActualGame::ShowNoHeartsPopup(bool on) {
  auto* popup = popupService->GetPopup<NoHeartsPopup>("NoHeartsPopup");
  Listen(on, popup->FacebookButtonClickedEvent, &VuvavedActualGame::StartFacebookLogin);
  Listen(on, popup->CancelEvent, &VuvavedActualGame::HandleNoHeartsPopupCancelEvent);
  Listen(on, popup->ConfirmEvent, &VuvavedActualGame::HandleNoHeartsPopupConfirmEvent);
  popup->EarnedFacebookIncent = Record().earnedFacebookIncent;
  popup->CountDownFor(heartService);
  ShowInFront(on, popup);
  OfferVideoForLife(on);
}

void VuvavedActualGame::OfferVideoForLife(bool on) {
  // Readiness matters only for an offer. With false the code must go on to drop the listener and
  // detach the video, even if none is ready any more.
  if (on && !Advertising::IsPlacementReady(AdLocation::OUTOFHEARTS)) return;
  RewardedVideoAttachment* video = RewardedVideoAttachment::Find();
  if (!video) return LogIt::Error(this, "null rewardedVideoAttachment");
  Listen(on, video->onVideoFinished, &VuvavedActualGame::HandleRewardedVideoWatchedForHearts);
  if (!on) return video->Detach();
  *UserLevelStats::wasOfferedFreeHeart = true;
  video->Attach(*popupService->GetPopup<NoHeartsPopup>("NoHeartsPopup")->attachPoint, AdLocation::OUTOFHEARTS,
                "HEART", false);
}

void VuvavedActualGame::HandleNoHeartsPopupConfirmEvent() {
  // The refill has one price however many lives are missing: with a maximum of 5, having 4 costs
  // as much as having 0. At the maximum nothing is charged and the level is replayed.
  if (heartService->HeartsRemaining() < heartService->MaxHearts()) {
    const int price = GameConstants::GetInt(GameConstantsKeys::RefillHeartsCost);
    // Coins equal to the price are enough. If they fall short, this popup isn't closed, so Confirm
    // can be pressed again after the store.
    if (Record().GetCoins() < price) {
      Advertising::DestroyAdBanner();
      OpenCoinStorePopup();
      return IAM::Request("iam.shop.opened_noHearts", {{"coins", std::to_string(Record().GetCoins())}});
    }
    heartService->FillHearts();
    Analytics::Lives_Event(LifeEffector::PURCHASED, -1);
    WumpleInventory::RemoveCoins(price, CoinEffector::BUYHEARTS);
    Save(false);
  }
  ShowNoHeartsPopup(false);
  ReplayLostLevel();
}

void VuvavedActualGame::HandleRewardedVideoWatchedForHearts(bool didCompleteVideo) {
  // The button has left the popup with the video's start.
  if (!didCompleteVideo) return OfferVideoForLife(true);
  // The life must be there before ReplayLostLevel looks for one, or the player would land in this
  // popup again.
  heartService->AddHeart();
  Analytics::Lives_Event(LifeEffector::VIDEO, -1);
  Save(false);
  ShowNoHeartsPopup(false);
  ReplayLostLevel();
}

void VuvavedActualGame::HandleNoHeartsPopupCancelEvent() {
  ShowNoHeartsPopup(false);
  // Without this the player would have no popup left from which to replay or leave.
  ShowLosePopup(true);
}

void VuvavedActualGame::StartFacebookLogin() {
  // Made at the first login and kept, so another try uses the same flow.
  if (!m_facebookLoginFlowController)
    m_facebookLoginFlowController = std::make_shared<FacebookLoginFlowController>();
  // Keeps the buttons from being pressed during the login. OnFacebookLoginFinished enables them
  // again whether it succeeded or not.
  popupService->GetPopup<NoHeartsPopup>("NoHeartsPopup")->SetInteractable(false);
  Listen(true, m_facebookLoginFlowController->FinishEvent, &VuvavedActualGame::OnFacebookLoginFinished);
  m_facebookLoginFlowController->StartFlow();
}

void VuvavedActualGame::OnFacebookLoginFinished(const FacebookLoginFlowController& flow) {
  popupService->GetPopup<NoHeartsPopup>("NoHeartsPopup")->SetInteractable(true);
  if (!flow.isFacebookLoginSuccessful) return;
  ShowNoHeartsPopup(false);
  // The attempt is finished as retried and the active scene loaded again, without the check for
  // lives that ReplayLostLevel makes.
  FinishLostAttempt(true);
  BeginLeaving(false);
  shooter::LoadingScreen::LoadLevel(engine::World::Instance().ActiveSceneName());
}

// --- the store, and the links of messages ---

void VuvavedActualGame::OpenCoinStorePopup() {
  // Each opening makes a new flow, and the member keeps it alive after this method returns.
  m_coinStoreFlowController = std::make_shared<CoinStoreFlowController>();
  m_coinStoreFlowController->StartFlow(m_iconDatabase, CoinStorePopupV2::ViewLocation::Normal, {});
}

void VuvavedActualGame::OpenBoosterGrantedPopup(BoosterType rewardType, int rewardAmount) {
  auto* popup = popupService->GetPopup<PurchaseSuccessPopup>("PurchaseSuccessPopup");
  Listen(true, popup->CloseEvent, &VuvavedActualGame::CloseBoosterGrantedPopup);
  popup->SetQuantity(rewardAmount);
  popup->SetProductIcon(m_iconDatabase->GetIcon(rewardType));
  ShowInFront(true, popup);
  // Below 1 the popup is still shown, but nothing is granted or saved.
  if (rewardAmount < 1) return;
  Grant(rewardType, rewardAmount);
  Save(true);
}

void VuvavedActualGame::Grant(BoosterType rewardType, int amount) {
  // The link has put them in the purse.
  if (rewardType == BoosterType::CoinsSingle) return;
  // Here the amount means hours: 2 gives two hours without a limit on lives.
  if (rewardType == BoosterType::UnlimitedHearts)
    return heartService->GrantUnlimitedHeartsBooster(engine::TimeSpan::FromHours(amount),
                                                     LifeEffector::START_UNLIMITED_BOOSTER);

  // A booster of the kind chosen before a level goes straight into use if there is a shooter, the
  // start boosters haven't begun and this one isn't set yet. Of 3 granted, one is then set and 2
  // go to the inventory; otherwise all 3 go there.
  const bool isPrelevel = std::ranges::count(LevelInfoBoosterHud::kBoosters, rewardType) > 0;
  if (isPrelevel && vuvavedShooter && !*StartBoosters::haveBegun && !StartBoosters::Has(rewardType)) {
    StartBoosters::Set(rewardType, true);
    ++Record().totalBoostersUsed;
    CountPrelevelBooster(rewardType);
    --amount;
  }
  if (amount > 0) Record().boosterInventory.Add(rewardType, amount);
}

void VuvavedActualGame::CloseBoosterGrantedPopup() {
  *Deeplinks::deeplinkPopupOpen = false;
  auto* popup = popupService->GetPopup<PurchaseSuccessPopup>("PurchaseSuccessPopup");
  Listen(false, popup->CloseEvent, &VuvavedActualGame::CloseBoosterGrantedPopup);
  ShowInFront(false, popup);
}

void VuvavedActualGame::OpenAdBoosterReward(BoosterType rewardType) {
  // A type other than None means that a video is still under way, so a second request is dropped.
  // The flag is cleared here because no popup will follow to do it.
  if (m_adRewardBoosterType != BoosterType::None ||
      !Advertising::IsPlacementReady(AdLocation::PRERANDOMBOOSTER)) {
    *Deeplinks::deeplinkPopupOpen = false;
    return;
  }
  m_adRewardBoosterType = rewardType;
  // The flag doesn't belong to the game object, so it is cleared even if the level is gone when
  // the video ends.
  const auto finished = [game = engine::Ref(this)](bool isViewed) {
    if (game) return game->AdBoosterRewardFinished(isViewed);
    *Deeplinks::deeplinkPopupOpen = false;
  };
  // A video that doesn't start counts as not viewed. Otherwise the stored type would stay and
  // block later rewards.
  if (!Advertising::PlayRewardedVideo(AdLocation::PRERANDOMBOOSTER, "randomBooster", finished))
    finished(false);
}

void VuvavedActualGame::AdBoosterRewardFinished(bool isViewed) {
  // Emptied first, so that another reward can be requested whatever came of this one. If the video
  // was viewed, the link's flag stays set until CloseBoosterGrantedPopup.
  const BoosterType booster = std::exchange(m_adRewardBoosterType, BoosterType::None);
  if (isViewed) return OpenBoosterGrantedPopup(booster, 1);
  *Deeplinks::deeplinkPopupOpen = false;
}

// In front: a popup that it replaced would leave the level without a way on.
void VuvavedActualGame::OpenPurchaseFailedPopup() {
  auto* popup = popupService->GetPopup<ClosePopup>("PurchaseFailPopup");
  Listen(true, popup->CloseEvent, &VuvavedActualGame::ClosePurchaseFailedPopup);
  ShowInFront(true, popup);
}

void VuvavedActualGame::ClosePurchaseFailedPopup() {
  auto* popup = popupService->GetPopup<ClosePopup>("PurchaseFailPopup");
  Listen(false, popup->CloseEvent, &VuvavedActualGame::ClosePurchaseFailedPopup);
  ShowInFront(false, popup);
}

// --- switching away ---

// The game may never be told that it ends, so the level is booked as lost for as long as the player is away.
void VuvavedActualGame::ApplicationPause(bool paused) {
  if (!vuvavedShooter || !VuvavedSaveService::Instance()) return;
  if (paused) {
    vuvavedShooter->TriggerNewBubblesPoppedQuest();
    // A result that is already settled must not be booked as a loss on top.
    const bool isDecided = isLeaving_ || reward_ || didTriggerGameLossPopup || vuvavedShooter->IsGameWon();
    // A second pause without a return in between finds absence_ filled and takes nothing more.
    if (absence_ || isDecided || levelIndex == -1 || !heartService->HasHearts()) return;
    BeginAbsence();
  } else {
    if (!absence_) return;
    EndAbsence();
  }
  // Saves both ways: the loss on leaving, so that it stands if the app is closed, and its undoing
  // on return.
  Save(false);
}

void VuvavedActualGame::BeginAbsence() {
  Absence& absence = absence_.emplace(Absence{});
  if (!heartService->IsUnlimitedHeartsActive()) {
    // Read before RemoveHeart, which may change the count, because EndAbsence needs to know which
    // kind of life to give back.
    absence.tookExtraLife = heartService->ExtraHearts() > 0;
    absence.tookLife = heartService->RemoveHeart();
  }
  if (!HasShot()) absence.refunded = RefundBoosters();
  if (auto* events = MinimapEventManager::Instance(); events && isMinimapLevel) events->RecordLevelLoss();
  // The whole streak is set aside: 4 becomes 0 in the record and is kept in absence until
  // EndAbsence writes 4 back.
  absence.streak = std::exchange(Record().currentStreakProgress, 0);
}

void VuvavedActualGame::EndAbsence() {
  // Emptying absence_ at once makes a further call do nothing, so GiveUp and the quit button can
  // call this without asking first.
  const std::optional<Absence> absence = std::exchange(absence_, std::nullopt);
  if (!absence) return;
  if (absence->tookExtraLife) {
    // An extra life returns to its own count in the record, past the heart service, so the change
    // is announced by hand.
    ++Record().extraHearts;
    heartService->HeartCountChanged(heartService->HeartsRemaining());
  } else if (absence->tookLife) {
    heartService->AddHeart();
  }
  if (auto* events = MinimapEventManager::Instance(); events && isMinimapLevel) events->ResetLevelWinStatus();
  // Undoes the refund, since those boosters are in use in the level that now goes on.
  for (const auto& [booster, count] : absence->refunded) Record().boosterInventory.Remove(booster, count);
  Record().currentStreakProgress = absence->streak;
}

}  // namespace game
