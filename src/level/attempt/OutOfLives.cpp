#include "level/attempt/OutOfLives.h"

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
#include "services/analytics/UserLevelStats.h"
#include "services/messages/IAM.h"
#include "social/mailbox/HeartPopups.h"

namespace game {

ENGINE_COMPONENT(OutOfLives);

void OutOfLives::OnCreate() {
  mailbox_.ConnectClicked.Add(this, &OutOfLives::StartFacebookLogin);
}

void OutOfLives::OpenNoHeartsPopup() {
  const VuvavedActualGame& attempt = Attempt();
  auto* popup = popup_.Take<NoHeartsPopup>(attempt.Popups(), "NoHeartsPopup");
  popup_.Hear(popup->FacebookButtonClickedEvent, this, &OutOfLives::StartFacebookLogin);
  popup_.Hear(popup->AcceptEvent, this, &OutOfLives::OpenMailbox);
  popup_.Hear(popup->CancelEvent, this, &OutOfLives::HandleNoHeartsPopupCancelEvent);
  popup_.Hear(popup->ConfirmEvent, this, &OutOfLives::HandleNoHeartsPopupConfirmEvent);
  popup->EarnedFacebookIncent = Record().earnedFacebookIncent;
  popup->CountDownFor(&attempt.Hearts());
  popup_.Open(Opening::InFront);
  OfferVideo();
  mailbox_.Read();
}

void OutOfLives::CloseNoHeartsPopup() {
  popup_.Close();
  if (RewardedVideoAttachment* video = RewardedVideoAttachment::Find()) video->Detach();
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

engine::Routine OutOfLives::TakeFromMail() {
  CloseNoHeartsPopup();
  const int before = Attempt().Hearts().HeartsRemaining();
  co_await mailbox_.Show();
  // Who has taken none still needs another way.
  Attempt().Hearts().HeartsRemaining() > before ? The<LevelLoss>().ReplayLostLevel() : OpenNoHeartsPopup();
}

engine::Routine OutOfLives::Connect() {
  const engine::Ref<IPopup> popup = Attempt().Popups().ActivePopup();
  const Latch isOver(login_.FinishEvent);
  if (popup) popup->SetInteractable(false);
  login_.StartFlow();
  co_await engine::Until([&] { return static_cast<bool>(isOver); });
  if (popup) popup->SetInteractable(true);
  if (!login_.isFacebookLoginSuccessful) co_return;
  if (popup) Attempt().Popups().ClosePopup(popup.Get());
  // The account may have brought another record, with lives and boosters of its own.
  The<LevelLoss>().FinishLostAttempt(true);
  Attempt().StartAnew();
}

}  // namespace game
