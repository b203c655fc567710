/*
 * Runs the offer shown when the player is out of lives. Open wires the popup's buttons to the
 * handlers here and, when an ad is ready, attaches a video button; a finished video or a refill
 * closes the popup and ends in Helped, a refusal ends in Declined. When the coins don't suffice,
 * CoinsMissing is raised and the popup stays open.
 */
#include "level/popups/LifeOffer.h"

#include "foundation/logging/LogIt.h"
#include "level/popups/RewardedVideoAttachment.h"
#include "level/popups/VideoRewards.h"
#include "playerdata/currency/Effectors.h"
#include "playerdata/lives/HeartService.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/ads/Advertising.h"
#include "services/analytics/Analytics.h"
#include "services/analytics/UserLevelStats.h"
#include "social/mailbox/HeartPopups.h"
#include "ui/popups/HudPopups.h"

namespace game {

void LifeOffer::Open() {
  // Reset for each opening, or a refusal could be reported as an unwatched video from an earlier
  // offer.
  hasVideo_ = false;
  auto* popup = popup_.Take<NoHeartsPopup>(*NewPopupService::Instance(), "NoHeartsPopup");
  popup_.Hear(popup->FacebookButtonClickedEvent, this, &LifeOffer::Connect);
  popup_.Hear(popup->CancelEvent, this, &LifeOffer::Decline);
  popup_.Hear(popup->ConfirmEvent, this, &LifeOffer::Refill);
  popup->EarnedFacebookIncent = VuvavedSaveService::Record()->earnedFacebookIncent;
  popup->CountDownFor(&HeartService::Any());
  popup_.Open();
  OfferVideo();
}

void LifeOffer::Close() {
  popup_.Close();
  // The video button is detached as well, so that it doesn't stay tied to a closed popup.
  if (RewardedVideoAttachment* video = RewardedVideoAttachment::Find()) video->Detach();
}

void LifeOffer::OfferVideo() {
  if (!Advertising::IsPlacementReady(AdLocation::OUTOFHEARTS)) return;
  RewardedVideoAttachment* video = RewardedVideoAttachment::Find();
  if (!video) return LogIt::Error("LifeOffer", "null rewardedVideoAttachment");
  // Set once the ad is ready and the attachment found; Decline reads it to decide whether
  // VideoAnswered is due.
  hasVideo_ = *UserLevelStats::wasOfferedFreeHeart = true;
  video->Attach(*GetPopup<NoHeartsPopup>("NoHeartsPopup")->attachPoint, AdLocation::OUTOFHEARTS, "HEART",
                false, [self = engine::Ref(this)](bool completed) {
                  // The life is given even if this object has gone or the popup has closed. Just
                  // the follow-up needs both.
                  if (completed) GiveLifeForVideo();
                  if (self && self->popup_.Get()) self->OnVideoFinished(completed);
                });
}

void LifeOffer::OnVideoFinished(bool completed) {
  // The button has left the popup with the video's start.
  if (!completed) return OfferVideo();
  Close();
  VideoAnswered(true);
  Helped();
}

void LifeOffer::Refill() {
  HeartService& hearts = HeartService::Any();
  // They may have come back by themselves while the popup was open.
  if (hearts.AreHeartsMissing()) {
    // Payment comes before the filling, so a failed payment leaves the lives as they were.
    if (!GetPopup<NoHeartsPopup>("NoHeartsPopup")->Price().Pay(CoinEffector::BUYHEARTS))
      return CoinsMissing();
    hearts.FillHearts();
    Analytics::Lives_Event(LifeEffector::PURCHASED, -1);
    VuvavedSaveService::Instance()->Save(false);
  }
  // Also reached when no lives were missing: the player then pays nothing and still counts as
  // helped.
  Close();
  Helped();
}

void LifeOffer::Decline() {
  Close();
  if (hasVideo_) VideoAnswered(false);
  Declined();
}

}  // namespace game
