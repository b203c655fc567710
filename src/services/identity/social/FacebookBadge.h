#pragma once

#include "engine/base/PerRun.h"
#include "engine/objects/Component.h"
#include "services/identity/social/FacebookLoginFlowController.h"

namespace game {

// Invites an adult who is online to connect the social account, and then shows the village anew.
class FacebookBadge : public engine::Component {
 public:
  // Whether the player may be asked to connect, and has a reason to.
  static bool IsOffered();

  // From a connect until the village has loaded.
  static inline engine::PerRun<bool> doRewardOnSceneLoad;

  void OnLoginClicked();
  void Methods(engine::Methods& m) override;

 protected:
  void OnStart() override;
  virtual void HandleFacebookAndPlayerSyncComplete(bool syncSuccess);

 private:
  void OnFacebookLoginFlowEnd(const FacebookLoginFlowController& controller);
  void SetInteractable(bool interactable);

  FacebookLoginFlowController m_facebookLoginFlowController;
};

}  // namespace game
