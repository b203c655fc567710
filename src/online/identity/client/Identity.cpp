#include "online/identity/client/Identity.h"

#include "engine/base/Log.h"
#include "engine/machine/Files.h"
#include "online/ServiceCall.h"
#include "online/backend/client/Backend.h"

namespace online {
namespace {

using engine::Files;
using engine::Json;
using engine::Task;
using enum IdentityAnswer::Outcome;

class OwnIdentity : public Identity, public engine::Trackable {
 public:
  OwnIdentity() {
    const std::optional<std::string> kept = Files::ReadText(path_);
    if (kept && !TakeUp(ParseOrNull(*kept)) && Files::Move(path_, path_ + ".broken"))
      engine::Log::Error("The signed-in user's file cannot be read and is set aside");
  }

  std::string CurrentUserId() const override { return userId_; }

  Task<IdentityAnswer> SignInAnonymously() override { return Enter("SignInAnonymously", {}, Yields::Yes); }
  Task<IdentityAnswer> SignInWithCredential(IdentityCredential credential) override {
    Json body = BodyOf(credential);
    if (!account_.empty()) body.Set("before", Json::MakeObject({{"userId", userId_}, {"account", account_}}));
    return Enter("SignInWithCredential", std::move(body));
  }
  Task<IdentityAnswer> SignInWithCustomToken(std::string token) override {
    return Enter("SignInWithCustomToken", Json::MakeObject({{"token", token}}));
  }
  Task<IdentityAnswer> Link(IdentityCredential credential) override {
    return Enter("Link", BodyOf(credential));
  }

  void SignOut() override {
    ++signOuts_;
    userId_ = token_ = account_ = "";
    Backend::Instance().SetIdentityUser({}, {});
    Files::Delete(path_);
  }

  Task<bool> OpenStorage(std::string address) override {
    co_return (co_await Ask("OpenStorage", Json::MakeObject({{"address", address}}))).IsSuccess();
  }

 private:
  // Whether the new user gives way to one who has signed in meanwhile.
  enum class Yields { No, Yes };

  static Json ParseOrNull(const std::string& text) try {
    return Json::Parse(text);
  } catch (const engine::JsonError&) {
    return {};
  }

  static Json BodyOf(const IdentityCredential& credential) {
    return Json::MakeObject({{"provider", credential.provider}, {"token", credential.token}});
  }

  Task<ServiceAnswer> Ask(std::string call, Json body) const {
    return CallService({.service = "identity",
                        .call = std::move(call),
                        .body = std::move(body),
                        .token = token_,
                        .timeLimit = 8});
  }

  Task<IdentityAnswer> Enter(std::string call, Json body, Yields yields = Yields::No) {
    const int signOutsBefore = signOuts_;
    const ServiceAnswer answer = co_await Ask(call, body);
    if (signOuts_ != signOutsBefore) co_return IdentityAnswer{.outcome = Cancelled};
    if (!answer.IsSuccess()) co_return IdentityAnswer{.error = answer.error + ": " + answer.message};
    if (yields == Yields::No || userId_.empty()) {
      if (!TakeUp(answer.body)) co_return IdentityAnswer{.error = "Garbled: The answer names no user"};
      if (!Files::WritePrivate(path_, answer.body.Write()))
        engine::Log::Warning("The sign-in holds for this run only");
    }
    co_return IdentityAnswer{.outcome = Completed, .userId = userId_};
  }

  bool TakeUp(const Json& user) {
    if (user["userId"].AsText().empty() || user["token"].AsText().empty()) return false;
    userId_ = user["userId"].AsText();
    token_ = user["token"].AsText();
    account_ = user["account"].AsText();
    Backend::Instance().SetIdentityUser(userId_, token_);
    return true;
  }

  const std::string path_ = Files::PathOf(Files::Folder::Persistent, "Identity/user.json");
  std::string userId_;
  std::string token_;
  // With a provider, by which the user was signed in last; else empty.
  std::string account_;
  int signOuts_ = 0;
};

}  // namespace

std::unique_ptr<Identity> Identity::MakeOwn() {
  return std::make_unique<OwnIdentity>();
}

}  // namespace online
