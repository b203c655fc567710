#pragma once

#include "level/attempt/LevelPart.h"
#include "level/popups/LifeOffer.h"
#include "services/identity/social/FacebookLoginFlowController.h"
#include "social/mailbox/Mailbox.h"

namespace game {

// Helps whoever wants more lives after a lost level.
class OutOfLives : public LevelPart {
 public:
  // What follows comes once the player has got what he came for.
  void OpenNoHeartsPopup(std::function<void()> next);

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
