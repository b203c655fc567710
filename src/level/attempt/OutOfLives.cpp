#include "level/attempt/OutOfLives.h"

#include "BubbleShooterFramework/data/UserLevelStats.h"
#include "foundation/logging/LogIt.h"
#include "level/attempt/LevelLoss.h"
#include "level/play/VuvavedActualGame.h"
#include "level/popups/RewardedVideoAttachment.h"
#include "level/popups/VideoRewards.h"
#include "playerdata/currency/Effectors.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/ads/Advertising.h"
#include "services/analytics/Analytics.h"
#include "services/identity/social/FacebookLoginFlowController.h"
#include "services/messages/IAM.h"
#include "store/coins/HeartPopups.h"

namespace game {

ENGINE_COMPONENT(OutOfLives);

void OutOfLives::OpenNoHeartsPopup() {
  const VuvavedActualGame& attempt = Attempt();
  auto* popup = popup_.Take<NoHeartsPopup>(attempt.Popups(), "NoHeartsPopup");
  popup_.Hear(popup->FacebookButtonClickedEvent, this, &OutOfLives::StartFacebookLogin);
  popup_.Hear(popup->CancelEvent, this, &OutOfLives::HandleNoHeartsPopupCancelEvent);
  popup_.Hear(popup->ConfirmEvent, this, &OutOfLives::HandleNoHeartsPopupConfirmEvent);
  popup->EarnedFacebookIncent = Record().earnedFacebookIncent;
  popup->CountDownFor(&attempt.Hearts());
  popup_.Open(Opening::InFront);
  OfferVideo();
}

void OutOfLives::CloseNoHeartsPopup() {
  popup_.Close();
  WithdrawVideo();
}

void OutOfLives::OfferVideo() {
  if (!Advertising::IsPlacementReady(AdLocation::OUTOFHEARTS)) return;
  RewardedVideoAttachment* video = RewardedVideoAttachment::Find();
  if (!video) return LogIt::Error(this, "null rewardedVideoAttachment");
  *UserLevelStats::wasOfferedFreeHeart = true;
  video->Attach(*Attempt().Popups().GetPopup<NoHeartsPopup>("NoHeartsPopup")->attachPoint,
                AdLocation::OUTOFHEARTS, "HEART", false, [self = engine::Ref(this)](bool completed) {
                  if (completed) GiveLifeForVideo();
                  if (self && self->popup_.Get()) self->HandleRewardedVideoWatchedForHearts(completed);
                });
}

void OutOfLives::WithdrawVideo() {
  RewardedVideoAttachment* video = RewardedVideoAttachment::Find();
  if (!video) return LogIt::Error(this, "null rewardedVideoAttachment");
  video->Detach();
}

void OutOfLives::HandleNoHeartsPopupConfirmEvent() {
  HeartService& hearts = Attempt().Hearts();
  if (hearts.AreHeartsMissing()) {
    const auto* offer = Attempt().Popups().GetPopup<NoHeartsPopup>("NoHeartsPopup");
    if (!offer->Price().Pay(CoinEffector::BUYHEARTS)) {
      Advertising::DestroyAdBanner();
      Attempt().OpenCoinStorePopup();
      return IAM::Request("iam.shop.opened_noHearts", {{"coins", std::to_string(Record().GetCoins())}});
    }
    hearts.FillHearts();
    Analytics::Lives_Event(LifeEffector::PURCHASED, -1);
    Save(false);
  }
  CloseNoHeartsPopup();
  The<LevelLoss>().ReplayLostLevel();
}

void OutOfLives::HandleRewardedVideoWatchedForHearts(bool didCompleteVideo) {
  // The button has left the popup with the video's start.
  if (!didCompleteVideo) return OfferVideo();
  CloseNoHeartsPopup();
  The<LevelLoss>().ReplayLostLevel();
}

void OutOfLives::HandleNoHeartsPopupCancelEvent() {
  CloseNoHeartsPopup();
  The<LevelLoss>().OpenLosePopup();
}

void OutOfLives::StartFacebookLogin() {
  if (!m_facebookLoginFlowController)
    m_facebookLoginFlowController = std::make_shared<FacebookLoginFlowController>();
  Attempt().Popups().GetPopup<NoHeartsPopup>("NoHeartsPopup")->SetInteractable(false);
  m_facebookLoginFlowController->FinishEvent.AddIfNew(this, &OutOfLives::OnFacebookLoginFinished);
  m_facebookLoginFlowController->StartFlow();
}

void OutOfLives::OnFacebookLoginFinished(const FacebookLoginFlowController& flow) {
  Attempt().Popups().GetPopup<NoHeartsPopup>("NoHeartsPopup")->SetInteractable(true);
  if (!flow.isFacebookLoginSuccessful) return;
  CloseNoHeartsPopup();
  The<LevelLoss>().FinishLostAttempt(true);
  Attempt().StartAnew();
}

}  // namespace game
