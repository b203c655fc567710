#include "online/identity/client/Identity.h"

#include "engine/base/Log.h"
#include "engine/machine/Files.h"
#include "engine/machine/Preferences.h"
#include "online/ServiceCall.h"
#include "online/backend/client/Backend.h"

namespace online {
namespace {

using engine::Files;
using engine::Json;
using engine::Preferences;
using engine::Task;
using enum IdentityAnswer::Outcome;

class OwnIdentity : public Identity, public engine::Trackable {
 public:
  OwnIdentity() {
    const std::optional<std::string> kept = Files::ReadText(path_);
    if (kept && !TakeUp(ParseOrNull(*kept)) && Files::Move(path_, path_ + ".broken"))
      engine::Log::Error("The signed-in user's file cannot be read and is set aside");
    MoveDevices();
  }

  std::string CurrentUserId() const override { return user_.userId; }

  Task<IdentityAnswer> SignInAnonymously() override { return Enter("SignInAnonymously", {}, Yields::Yes); }
  Task<IdentityAnswer> SignInWithCredential(IdentityCredential credential) override {
    Json body = BodyOf(credential);
    if (!user_.account.empty())
      body.Set("before", Json::MakeObject({{"userId", user_.userId},
                                           {"account", user_.account},
                                           {"devices", engine::ToJson(user_.devices)}}));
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
    user_ = {};
    Backend::Instance().SetIdentityUser({}, {});
    Files::Delete(path_);
  }

  std::vector<std::string> DevicesOf(const std::string& userId) const override {
    return userId == user_.userId ? user_.devices : std::vector<std::string>();
  }
  void KeepDevices(const std::string& userId, std::vector<std::string> devices) override {
    if (devices.empty() || userId != user_.userId || devices == user_.devices) return;
    user_.devices = std::move(devices);
    if (!Save()) engine::Log::Warning("The next sign-in has to tell of the player's devices again");
  }

  Task<bool> OpenStorage(std::string address) override {
    co_return (co_await Ask("OpenStorage", Json::MakeObject({{"address", address}}))).IsSuccess();
  }

 private:
  struct User {
    std::string userId;
    std::string token;
    // With a provider, by which the user was signed in last; else empty.
    std::string account;
    std::vector<std::string> devices;

    void Fields(engine::Fields& f) {
      f("userId", userId);
      f("token", token);
      f("account", account);
      f("devices", devices);
    }
  };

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
                        .token = user_.token,
                        .timeLimit = 8});
  }

  Task<IdentityAnswer> Enter(std::string call, Json body, Yields yields = Yields::No) {
    const int signOutsBefore = signOuts_;
    const ServiceAnswer answer = co_await Ask(call, body);
    if (signOuts_ != signOutsBefore) co_return IdentityAnswer{.outcome = Cancelled};
    if (!answer.IsSuccess()) co_return IdentityAnswer{.error = answer.error + ": " + answer.message};
    if (yields == Yields::No || user_.userId.empty()) {
      if (!TakeUp(answer.body)) co_return IdentityAnswer{.error = "Garbled: The answer names no user"};
      if (!Save()) engine::Log::Warning("The sign-in holds for this run only");
    }
    co_return IdentityAnswer{.outcome = Completed, .userId = user_.userId};
  }

  bool TakeUp(const Json& json) {
    auto user = engine::FromJson<User>(json);
    if (user.userId.empty() || user.token.empty()) return false;
    // The next sign-in tells the server of those that are known here.
    if (user.userId == user_.userId && !user_.devices.empty()) user.devices = std::move(user_.devices);
    user_ = std::move(user);
    Backend::Instance().SetIdentityUser(user_.userId, user_.token);
    return true;
  }

  bool Save() const { return Files::WritePrivate(path_, engine::ToJson(user_).Write()); }

  // From where older games kept them, and others on the machine may read.
  void MoveDevices() {
    const std::string key = "devicesOf/" + user_.userId;
    if (!Preferences::Has(key)) return;
    if (user_.devices.empty())
      user_.devices = engine::FromJson<std::vector<std::string>>(ParseOrNull(Preferences::GetText(key)));
    if (Save()) Preferences::Delete(key);
  }

  const std::string path_ = Files::PathOf(Files::Folder::Persistent, "Identity/user.json");
  User user_;
  int signOuts_ = 0;
};

}  // namespace

std::unique_ptr<Identity> Identity::MakeOwn() {
  return std::make_unique<OwnIdentity>();
}

}  // namespace online
