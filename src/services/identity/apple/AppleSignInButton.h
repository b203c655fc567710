#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/objects/Component.h"
#include "engine/routines/Task.h"
#include "services/identity/ConnectReward.h"

namespace engine {
class Button;
class Text;
}  // namespace engine
namespace online {
struct AppleError;
}

namespace game {

enum class AppleSignInButtonState { NotConnected, Connecting, Connected, NotSupported };

// Lets the saved game follow the player's Apple account. It hears its service while it is enabled, and until
// the end of a flow that it began: the screen that it stands on may close at the tap.
class AppleSignInButton : public engine::Component {
 public:
  // At the end of a flow that a tap began: whether it succeeded, and what the sync had to say.
  engine::Event<bool, const std::string&> FinishEvent;

  engine::Ref<engine::Button> button;

  // By the player's age.
  void CheckButtonState();
  bool IsButtonActive() const;
  // Hiding the screen is enough, and there is no way out of an account from here.
  void DisableAppleButton() {}
  void LogOut() {}

  // The first tap of a run tries the login that asks nothing.
  void Clicked();

  void OpenAppleLoginIncentivePopup() { ConnectReward::Open(); }
  void OnAppleLoginIncentivePopupConfirmClicked() { ConnectReward::Close(); }
  void CloseFacebookLoginIncentivePopup() { ConnectReward::Close(); }

  void Fields(engine::Fields& f) override;

 protected:
  virtual std::string getLocalizedButtonText(AppleSignInButtonState state) const = 0;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Listen(bool listens);
  void setButtonState(AppleSignInButtonState state, bool needToSetElement);
  void HandleAppleSignInCredentialAuthorized(const std::string& userId);
  void HandleAppleSignInCredentialNotFound();
  void HandleAppleSignInCredentialError(const online::AppleError& error);
  void HandleAppleSignInCredentialRevoked(const std::string& userId);
  engine::Task<> Connect(std::string userId);
  void GiveUp();
  void EndFlow(bool success, const std::string& message);

  engine::Ref<engine::Text> buttonText;
  bool active = false;
  bool isLoggingFlow = false;
  bool isConnecting_ = false;
};

// The game's button. It is not offered for now, and hides itself when it starts.
class VuvavedAppleSignInButton : public AppleSignInButton {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  std::string getLocalizedButtonText(AppleSignInButtonState state) const override;
  void OnStart() override;

 private:
  std::string notConnectedKey = "AppleLoginButtonNotConnected";
  std::string connectingKey = "AppleLoginButtonConnecting";
  std::string notSupportedKey = "AppleLoginButtonNotSupported";
  std::string logoutKey = "Logout";
};

}  // namespace game
