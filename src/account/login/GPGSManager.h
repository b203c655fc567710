#pragma once

#include <string>

#include "account/login/FbResults.h"
#include "engine/routines/Task.h"
#include "foundation/services/Singleton.h"

namespace game {

// Begins the player's sign-in in its first frame. Whom the games platform knows is signed in with a code of
// its, after the state graphs have heard "OnGPGSLogged"; anybody else anonymously.
class GPGSManager : public engine::Component, public Singleton<GPGSManager> {
 public:
  void SignInWithGoogle();
  // Whether the games platform has said who plays.
  bool IsKnown() const { return isKnown_; }
  // To the identity service, with a fresh code.
  void FirebaseSignInWithGoogle(OnFbResult result);
  // Answers whether there is a new one.
  engine::Task<bool> RenewCode();

 protected:
  void OnCreate() override { BecomeInstance(); }
  void OnStart() override { SignInWithGoogle(); }

 private:
  engine::Routine SignIn();
  engine::Task<> SignInWithCode(OnFbResult result);
  engine::Task<FbLoginResult> TryCode();

  std::string authCode;
  bool isKnown_ = false;
};

}  // namespace game
