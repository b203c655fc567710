#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/routines/Task.h"

namespace game {

// Connects the player's social account: the network's login, a sync of the saved game, and the reward for the
// first time. Whoever starts it keeps it until FinishEvent, which comes once for each flow, however it went.
class FacebookLoginFlowController : public engine::Trackable {
 public:
  engine::Event<const FacebookLoginFlowController&> FinishEvent;
  bool isActive = false;
  // Of the last flow. True also when the sync after the login has failed.
  bool isFacebookLoginSuccessful = false;

  // Does nothing while one runs.
  void StartFlow();

 private:
  engine::Task<> Login();
  void OnFacebookLoginSuccess();
  engine::Task<> OnSyncPlayerDataResult(bool isSuccessful);
  void EndFlow();
};

}  // namespace game
