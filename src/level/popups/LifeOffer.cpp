#include "level/popups/LifeOffer.h"

#include <utility>

#include "foundation/logging/LogIt.h"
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
#include "social/mailbox/Mailbox.h"
#include "social/teampane/CheckStatisticsController.h"
#include "ui/popups/HudPopups.h"

namespace game {

void LifeOffer::Open(Mailbox& mailbox, std::function<void()> next) {
  mailbox_ = &mailbox;
  next_ = std::move(next);
  hasVideo_ = false;
  auto* popup = popup_.Take<NoHeartsPopup>(*NewPopupService::Instance(), "NoHeartsPopup");
  popup_.Hear(popup->FacebookButtonClickedEvent, this, &LifeOffer::Connect);
  popup_.Hear(popup->AcceptEvent, this, &LifeOffer::OpenMailbox);
  popup_.Hear(popup->CancelEvent, this, &LifeOffer::Decline);
  popup_.Hear(popup->ConfirmEvent, this, &LifeOffer::Refill);
  popup->EarnedFacebookIncent = VuvavedSaveService::Record()->earnedFacebookIncent;
  popup->CountDownFor(&HeartService::Any());
  popup_.Open();
  OfferVideo();
  mailbox.Read();
  engine::StartRoutine(TakeFromTeam());
}

void LifeOffer::Close() {
  popup_.Close();
  if (RewardedVideoAttachment* video = RewardedVideoAttachment::Find()) video->Detach();
}

engine::Routine LifeOffer::GoOn() {
  Close();
  // The coins that are left may call for a message, and no level begins below one.
  co_await engine::Until([] { return IAM::InAppMessageStatus() == IAMState::IDLE; });
  std::exchange(next_, {})();
}

void LifeOffer::OfferVideo() {
  if (!Advertising::IsPlacementReady(AdLocation::OUTOFHEARTS)) return;
  RewardedVideoAttachment* video = RewardedVideoAttachment::Find();
  if (!video) return LogIt::Error("LifeOffer", "null rewardedVideoAttachment");
  hasVideo_ = *UserLevelStats::wasOfferedFreeHeart = true;
  video->Attach(*GetPopup<NoHeartsPopup>("NoHeartsPopup")->attachPoint, AdLocation::OUTOFHEARTS, "HEART",
                false, [self = engine::Ref(this)](bool completed) {
                  if (completed) GiveLifeForVideo();
                  if (self && self->popup_.Get()) self->OnVideoFinished(completed);
                });
}

void LifeOffer::OnVideoFinished(bool completed) {
  // The button has left the popup with the video's start.
  if (!completed) return OfferVideo();
  VideoAnswered(true);
  engine::StartRoutine(GoOn());
}

void LifeOffer::Refill() {
  HeartService& hearts = HeartService::Any();
  // They may have come back by themselves while the popup was open.
  if (hearts.AreHeartsMissing()) {
    if (!GetPopup<NoHeartsPopup>("NoHeartsPopup")->Price().Pay(CoinEffector::BUYHEARTS))
      return CoinsMissing();
    hearts.FillHearts();
    Analytics::Lives_Event(LifeEffector::PURCHASED, -1);
    VuvavedSaveService::Instance()->Save(false);
  }
  engine::StartRoutine(GoOn());
}

void LifeOffer::Decline() {
  Close();
  if (hasVideo_) VideoAnswered(false);
  Declined();
}

bool LifeOffer::IsOnTop() const {
  return GetPopup<NoHeartsPopup>("NoHeartsPopup")->IsReady() && !Advertising::IsVideoPlaying();
}

engine::Routine LifeOffer::TakeFromTeam() {
  const engine::Ref team(CheckStatisticsController::Instance());
  if (!team) co_return;
  team->Look();
  // Whoever has some left sees them come.
  if (HeartService::Any().HasHearts()) co_return;
  // The answer may take seconds, and the player have gone on to a video, the store or a sign-in.
  co_await engine::Until([&] { return !popup_.Get() || (IsOnTop() && !(team && team->IsLooking())); });
  if (popup_.Get() && HeartService::Any().HasHearts()) co_await GoOn();
}

engine::Routine LifeOffer::TakeFromMail() {
  Close();
  const int before = HeartService::Any().HeartsRemaining();
  co_await mailbox_->Show();
  // Who has taken none still needs another way.
  if (HeartService::Any().HeartsRemaining() == before) co_return Open(*mailbox_, next_);
  co_await GoOn();
}

}  // namespace game
