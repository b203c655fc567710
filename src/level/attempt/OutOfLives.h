#pragma once

#include "level/attempt/LevelPart.h"
#include "services/identity/social/FacebookLoginFlowController.h"
#include "social/mailbox/Mailbox.h"
#include "ui/popups/AnsweredPopup.h"

namespace game {

// Asks who would try a lost level again, and has no life for it, how to get one.
class OutOfLives : public LevelPart {
 public:
  void OpenNoHeartsPopup();

 protected:
  void OnCreate() override;

 private:
  void CloseNoHeartsPopup();
  void OfferVideo();
  void HandleNoHeartsPopupConfirmEvent();
  void HandleNoHeartsPopupCancelEvent();
  void HandleRewardedVideoWatchedForHearts(bool didCompleteVideo);
  void OpenMailbox() { StartRoutine(TakeFromMail()); }
  engine::Routine TakeFromMail();
  void StartFacebookLogin() { StartRoutine(Connect()); }
  engine::Routine Connect();

  AnsweredPopup popup_;
  Mailbox mailbox_;
  FacebookLoginFlowController login_;
};

}  // namespace game
