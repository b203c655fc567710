#pragma once

#include <string>

#include "account/login/FbResults.h"
#include "engine/base/Event.h"
#include "engine/routines/Task.h"
#include "foundation/services/Singleton.h"

namespace game {

// Knows who the player is for the identity service, and tells of every sign-in and link, failed ones too.
class FirebaseManager : public engine::Component, public Singleton<FirebaseManager> {
 public:
  // Never goes back to false: after a sign-out comes an anonymous sign-in.
  bool isLoggedIn = false;
  // Empty until the first success.
  std::string UserId;

  engine::Event<const FbLoginResult&> OnLoggedIn;
  engine::Event<const FbLinkingResult&> OnLinkEvent;

  // Whoever is signed in already, also from an earlier run, stays so.
  void SignInAnonymous();
  // With the code that GPGSManager has got.
  void SignInWithGoogle();
  void LogInWithApple(OnFbResult result);
  // With Apple if the record has such an id, else or if that fails anonymously. Ends with the first result.
  engine::Task<> FirebaseLoginIOS();

  void LinkApple();
  // The social account names a saved game, but is not known to the identity service.
  void LinkFacebook() {}
  void Logout();

  void OnLogin(const FbLoginResult& result);

 protected:
  void OnCreate() override { BecomeInstance(); }

 private:
  OnFbResult Calling(void (FirebaseManager::*handler)(const FbLoginResult&));
  void OnLink(const FbLinkingResult& result);
  engine::Routine SignInLater();
  void BeginAppleLogin();
  void OnAppleLogin(const FbLoginResult& result);
  void CheckLoginWithAppleFailed(bool tryAgain, const FbLoginResult& result);

  int results_ = 0;
  engine::RoutineHandle signInLater_;
};

}  // namespace game
