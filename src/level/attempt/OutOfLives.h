#pragma once

#include <memory>

#include "level/attempt/LevelPart.h"
#include "ui/popups/AnsweredPopup.h"

namespace game {

class FacebookLoginFlowController;

// Asks who would try a lost level again, and has no life for it, how to get one.
class OutOfLives : public LevelPart {
 public:
  void OpenNoHeartsPopup();

 private:
  void CloseNoHeartsPopup();
  void OfferVideo();
  void WithdrawVideo();
  void HandleNoHeartsPopupConfirmEvent();
  void HandleNoHeartsPopupCancelEvent();
  void HandleRewardedVideoWatchedForHearts(bool didCompleteVideo);
  void StartFacebookLogin();
  void OnFacebookLoginFinished(const FacebookLoginFlowController& flow);

  AnsweredPopup popup_;
  std::shared_ptr<FacebookLoginFlowController> m_facebookLoginFlowController;
};

}  // namespace game
