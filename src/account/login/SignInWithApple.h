#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/data/Bytes.h"
#include "online/identity/client/AppleAuth.h"

namespace engine {
class Fields;
}

namespace game {

// What the device keeps of the last sign-in with Apple.
struct SignInWithAppleData {
  SignInWithAppleData() = default;
  explicit SignInWithAppleData(std::string user) : user(std::move(user)) {}
  explicit SignInWithAppleData(const online::AppleIdCredential& credential);

  void Fields(engine::Fields& f);

  std::string user;
  std::optional<engine::Bytes> identityToken;
  std::optional<engine::Bytes> authorizationCode;
  std::optional<std::string> state;
  std::optional<std::vector<std::string>> authorizedScopes;
  std::optional<std::string> email;
  online::ApplePersonName name;
};

// The platform's sign-in with Apple, and the file with its last credential, which only its owner may read.
class SignInWithApple {
 public:
  using OnError = std::function<void(const online::AppleError&)>;
  using OnLogin = std::function<void(const online::AppleAuth::Login&)>;

  static inline engine::Event<const std::string&> OnCredentialsRevoked;

  static std::string PersistedSignWithAppleDataFolder();
  static std::string PersistedSignWithAppleDataPath();
  static bool HasPersistedSignWithAppleData();
  // Read anew each time. Nothing without a file, or with a damaged one.
  static std::optional<SignInWithAppleData> SignInData();
  static bool WriteJson(const SignInWithAppleData& data);
  static void DeletePersistedAppleData();

  static bool IsPlatformSupported();
  // From now on the platform's word that the credential is revoked is heard. The others do this themselves.
  static void Init(const std::function<void()>& onInitComplete = {});

  // On this device only.
  static void RevokeCredentials(const std::string& message);
  // The same with the kept user as the message; nothing happens without one.
  static void RevokeKeptCredentials();

  static void GetCredentialState(std::function<void(online::AppleCredentialState)> onSuccess, OnError onError,
                                 const std::function<void()>& onNeverLoggedIn);
  // After a success of these two, the file holds the credential.
  static void LoginWithAppleID(online::AppleLoginArgs loginArgs, OnLogin onSuccess, OnError onError);
  static void QuickLoginWithAppleID(std::string nonce, OnLogin onSuccess, OnError onError);
};

}  // namespace game
