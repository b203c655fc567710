#pragma once

#include "account/login/FbModule.h"
#include "account/login/FbResults.h"

namespace game {

// Signs the player in to the identity service, and out. Every call-back is called, whatever is missing.
class FbAuth : public FbModule {
 public:
  // Whoever is signed in already is reported at once.
  void SignInAnonymously(OnFbResult callback);
  void SignInWithGamesCode(const std::string& authCode, OnFbResult callback);
  // These two use the Apple sign-in that the device has kept.
  void SignInWithAppleToken(OnFbResult callback);
  void LinkAppleAccount(OnFbResult callback);
  // Offers the device's id as the token.
  void LoginCustomToken(OnFbResult callback);

  // Forgets the Apple sign-in too, and goes on as a new anonymous user.
  void AppleLogout();

  // The identity service is not told of the social account: these two always fail.
  void SignInWithFacebookToken(OnFbResult callback);
  void LinkFacebookAccount(OnFbResult callback);
};

}  // namespace game
