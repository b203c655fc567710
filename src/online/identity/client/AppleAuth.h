#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/routines/Task.h"
#include "online/Replaceable.h"

namespace online {

enum class AppleCredentialState { Revoked, Authorized, NotFound, Transferred };
ENGINE_ENUM(AppleCredentialState, Revoked, Authorized, NotFound, Transferred)

struct AppleError {
  std::string localizedDescription;
  std::string localizedFailureReason;
};

struct ApplePersonName {
  std::optional<std::string> namePrefix, givenName, middleName, familyName, nameSuffix, nickname;
};

struct AppleIdCredential {
  std::string user;
  std::string identityToken;
  std::string authorizationCode;
  std::optional<std::string> state;
  std::vector<std::string> authorizedScopes;
  // These two are told at the first login only.
  std::optional<std::string> email;
  std::optional<ApplePersonName> fullName;
};

struct ApplePasswordCredential {
  std::string user;
};

struct AppleLoginArgs {
  bool includeEmail = false;
  bool includeFullName = false;
  std::string nonce;
};

// Signing in with Apple. Ours is supported only where the setting APPLE_ACCOUNT names the device's account.
// Every task ends, and in a later frame.
class AppleAuth : public Replaceable<AppleAuth> {
 public:
  // The error counts when there is nothing else.
  struct Login {
    std::optional<AppleIdCredential> appleId;
    std::optional<ApplePasswordCredential> password;
    AppleError error;
  };
  struct StateAnswer {
    std::optional<AppleCredentialState> state;
    AppleError error;
  };

  static std::unique_ptr<AppleAuth> MakeOwn();

  engine::Event<const std::string&> CredentialsRevoked;

  virtual bool IsSupported() const = 0;
  virtual engine::Task<StateAnswer> GetCredentialState(std::string user) = 0;
  // Asks the player.
  virtual engine::Task<Login> LoginWithAppleId(AppleLoginArgs args) = 0;
  // Asks nothing, and works only for an account that has been used with the game.
  virtual engine::Task<Login> QuickLogin(std::string nonce) = 0;
  // What the player does in the device's settings to take the account away from the game.
  virtual engine::Task<> Revoke() = 0;
};

}  // namespace online
