#pragma once

#include <string>

#include "foundation/services/Singleton.h"
#include "services/identity/FbResults.h"

namespace game {

// Begins the player's sign-in in its first frame. With a code from the games platform it tells the state
// graphs "OnGPGSLogged"; without one the player is signed in anonymously.
class GPGSManager : public engine::Component, public Singleton<GPGSManager> {
 public:
  void SignInWithGoogle();
  // To the identity service, with the last code.
  void FirebaseSignInWithGoogle(OnFbResult result);

 protected:
  void OnCreate() override { BecomeInstance(); }
  void OnStart() override { SignInWithGoogle(); }

 private:
  engine::Routine SignIn();

  std::string authCode;
};

}  // namespace game
