/*
 * Plays the sign-in with an account named in the settings; an empty setting means that the device
 * has none. A login with the sheet asks the player first, a quick login does not, and both end in
 * Ask, which turns the provider's answer into a credential. Failures come back as an error in the
 * result.
 */
#include "online/identity/client/AppleAuth.h"

#include "engine/device/Settings.h"
#include "online/identity/client/ProviderCall.h"
#include "online/platform/PlatformSheet.h"

namespace online {
namespace {

using engine::Task;

class OwnAppleAuth : public AppleAuth, public engine::Trackable {
 public:
  bool IsSupported() const override { return !Account().empty(); }

  Task<StateAnswer> GetCredentialState(std::string user) override {
    // Takes over the error of a failed login, and with it the wait for a frame.
    if (!IsSupported()) co_return StateAnswer{.error = (co_await Unsupported()).error};
    const ServiceAnswer answer = co_await CallProvider("AppleState", user);
    AppleCredentialState state;
    // A failed call or a state that the enum does not know falls through to the error below.
    if (engine::ParseEnum(answer.body["state"].AsText(), state)) co_return StateAnswer{.state = state};
    co_return StateAnswer{.error = {"The account could not be checked", answer.message}};
  }

  Task<Login> LoginWithAppleId(AppleLoginArgs args) override {
    PlatformSheet* sheet = IsSupported() ? PlatformSheet::Show("Platform/AppleSheet") : nullptr;
    if (!sheet) co_return co_await Unsupported();
    sheet->SetText("Panel/Body/Account/Label", Account());
    // Every answer but "Account" counts as cancelling, also an empty one.
    if (co_await sheet->Answer() != "Account") co_return Failure("The player cancelled");
    co_return co_await Ask("AppleLogin", args);
  }

  Task<Login> QuickLogin(std::string) override {
    return IsSupported() ? Ask("AppleQuickLogin", {}) : Unsupported();
  }

  Task<> Revoke() override {
    // The revocation is announced only after the provider has confirmed it.
    if ((co_await CallProvider("AppleRevoke", Account())).IsSuccess()) CredentialsRevoked(Account());
  }

 private:
  static std::string Account() { return engine::Settings::Get("APPLE_ACCOUNT"); }
  static Login Failure(std::string reason) { return {.error = {"The sign-in failed", std::move(reason)}}; }

  // Waits a frame, so that a refusal too arrives after the call has returned.
  static Task<Login> Unsupported() {
    co_await engine::NextFrame();
    co_return Failure("This device has no Apple account");
  }

  // Both arguments are taken by value: the coroutine still reads args after waiting, when a
  // reference to the caller's object could dangle.
  static Task<Login> Ask(std::string call, AppleLoginArgs args) {
    const ServiceAnswer answer = co_await CallProvider(call, Account());
    if (!answer.IsSuccess()) co_return Failure(answer.message);
    AppleIdCredential credential{.user = Account(),
                                 .identityToken = answer.body["token"].AsText(),
                                 .authorizationCode = answer.body["code"].AsText()};
    if (args.includeEmail) credential.authorizedScopes.push_back("email");
    if (args.includeFullName) credential.authorizedScopes.push_back("fullName");
    // Email and name come with the first sign-in only, and only if asked for. Later credentials
    // still list the scopes but leave both unset, so the caller has to keep them from the first
    // time.
    if (answer.body["isFirst"].AsBool()) {
      if (args.includeEmail) credential.email = Account() + "@mail.example";
      if (args.includeFullName) credential.fullName = ApplePersonName{.givenName = Account()};
    }
    co_return Login{.appleId = std::move(credential)};
  }
};

}  // namespace

std::unique_ptr<AppleAuth> AppleAuth::MakeOwn() {
  return std::make_unique<OwnAppleAuth>();
}

}  // namespace online
