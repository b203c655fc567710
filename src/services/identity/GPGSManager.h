#pragma once

#include <string>

#include "engine/routines/Task.h"
#include "foundation/services/Singleton.h"
#include "services/identity/FbResults.h"

namespace game {

// Begins the player's sign-in in its first frame. With a code from the games platform it tells the state
// graphs "OnGPGSLogged"; without one the player is signed in anonymously. On a device that has no user yet a
// known player would begin a new game by that, so it first tries again for some seconds.
class GPGSManager : public engine::Component, public Singleton<GPGSManager> {
 public:
  void SignInWithGoogle();
  // Whether the games platform has said who plays.
  bool IsKnown() const { return isKnown_; }
  // To the identity service, with the last code.
  void FirebaseSignInWithGoogle(OnFbResult result);
  // Answers whether there is a new one.
  engine::Task<bool> RenewCode();

 protected:
  void OnCreate() override { BecomeInstance(); }
  void OnStart() override { SignInWithGoogle(); }

 private:
  engine::Routine SignIn();
  engine::Task<> SignInWithCode(OnFbResult result);
  bool MayTryAgain() const;

  std::string authCode;
  bool isKnown_ = false;
  // When the sign-in began, nobody had played on this device.
  bool isNew_ = false;
  double patienceEnd_ = 0;
};

}  // namespace game
