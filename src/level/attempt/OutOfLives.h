#pragma once

#include "level/attempt/LevelPart.h"
#include "level/popups/LifeOffer.h"
#include "services/identity/social/FacebookLoginFlowController.h"
#include "social/mailbox/Mailbox.h"

namespace game {

// Helps whoever would try a lost level again, and has no life for it.
class OutOfLives : public LevelPart {
 public:
  void OpenNoHeartsPopup();

 protected:
  void OnCreate() override;

 private:
  void OpenStore();
  void StartFacebookLogin() { StartRoutine(Connect()); }
  engine::Routine Connect();

  Mailbox mailbox_;
  LifeOffer offer_;
  FacebookLoginFlowController login_;
};

}  // namespace game
