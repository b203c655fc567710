#pragma once

#include <string>

#include "engine/base/Event.h"

namespace online {
struct AppleError;
}

namespace game {

// Checks the kept sign-in with Apple, or gets a new one, and tells by four events how it went.
class AppleSignInService : public engine::Trackable {
 public:
  static inline engine::Event<const std::string&> OnCredentialsAuthorized;
  static inline engine::Event<> OnCredentialsNotFound;
  static inline engine::Event<const online::AppleError&> OnCredentialsError;
  static inline engine::Event<const std::string&> OnCredentialsRevoked;

  static AppleSignInService& Instance();
  AppleSignInService();

  bool IsInitialized = false;

  // Checks what is kept; with nothing kept it tries the login that asks nothing. Once, unless forced.
  void Init(bool forceInit = false);
  // Asks the player, and links the account to the current user.
  void LoginWithAppleId();

  bool IsLoggedInToApple() const;
  bool IsPlatformSupported() const;
};

}  // namespace game
