#pragma once

#include "level/attempt/LevelPart.h"
#include "level/popups/LifeOffer.h"
#include "services/identity/social/FacebookLoginFlowController.h"

namespace game {

// Helps whoever wants more lives after a lost level.
class OutOfLives : public LevelPart {
 public:
  // The level begins anew once the player has got a life.
  void OpenNoHeartsPopup() { offer_.Open(); }

 protected:
  void OnCreate() override;

 private:
  void OpenStore();
  engine::Routine Replay();
  void StartFacebookLogin() { StartRoutine(Connect()); }
  engine::Routine Connect();

  LifeOffer offer_;
  FacebookLoginFlowController login_;
};

}  // namespace game
