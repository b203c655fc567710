#include "online/identity/client/Identity.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/files/FileWriter.h"
#include "engine/files/Files.h"
#include "online/ServiceCall.h"
#include "online/backend/client/Backend.h"
#include "online/identity/Secrets.h"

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
    const Json json = ParseOrNull(kept.value_or(""));
    others_ = engine::FromJson<std::vector<User>>(json["others"]);
    // Who has only begun to sign in is among the others.
    const bool isRead = TakeUp(engine::FromJson<User>(json)) || !others_.empty();
    if (kept && !isRead && Files::Move(path_, path_ + ".broken"))
      engine::Log::Error("The signed-in user's file cannot be read and is set aside");
  }

  std::string CurrentUserId() const override { return user_.userId; }

  Task<IdentityAnswer> SignInAnonymously() override {
    return Enter("SignInAnonymously", {}, user_.token, Yields::Yes);
  }
  Task<IdentityAnswer> SignInWithCredential(IdentityCredential credential) override {
    Json body = BodyOf(credential);
    if (credential.account.empty()) return Enter("SignInWithCredential", std::move(body), {});
    const User before = UserOf(credential.provider + "/" + credential.account);
    body.Set("before", Json::MakeObject({{"userId", before.userId},
                                         {"account", before.account},
                                         {"devices", engine::ToJson(before.devices)}}));
    return Enter("SignInWithCredential", std::move(body), before.token);
  }
  Task<IdentityAnswer> SignInWithCustomToken(std::string token) override {
    return Enter("SignInWithCustomToken", Json::MakeObject({{"token", token}}), user_.token);
  }
  Task<IdentityAnswer> Link(IdentityCredential credential) override {
    return Enter("Link", BodyOf(credential), user_.token);
  }

  bool IsAnother(const std::string& provider, const std::string& account) const override {
    return !account.empty() && user_.account.starts_with(provider + "/") &&
           user_.account != provider + "/" + account;
  }
  std::string AccountWith(const std::string& provider) const override {
    return user_.account.starts_with(provider + "/") ? user_.account.substr(provider.size() + 1) : "";
  }
  bool HasLeft(const std::string& userId) const override { return OtherOnceNamed(userId) != nullptr; }
  std::string NameNow(const std::string& userId) const override {
    const User* other = OtherOnceNamed(userId);
    return other ? other->userId : userId;
  }
  bool IsStandIn() const override { return !user_.account.empty() && !user_.isConfirmed; }
  bool StoodInAs(const std::string& userId) const override {
    return !userId.empty() && user_.standIn == userId;
  }
  bool IsElsewhere(const std::string& userId) const override {
    return !userId.empty() && user_.elsewhere == userId;
  }
  bool Knows(const std::string& provider, const std::string& account) const override {
    const std::string name = provider + "/" + account;
    return user_.account == name || OtherBy(name);
  }
  bool ChangeTo(const std::string& provider, const std::string& account) override {
    const std::string name = provider + "/" + account;
    if (account.empty() || user_.account == name) return false;
    const bool changes = user_.userId.empty() || IsAnother(provider, account) || OtherBy(name);
    if (changes) {
      GoOnAs(UserOf(name));
    } else {
      if (!user_.account.empty()) return false;
      user_.account = name;
    }
    Save();
    return changes;
  }

  void SignOut() override {
    ++signOuts_;
    user_ = {};
    others_.clear();
    Backend::Instance().SetIdentityUser({}, {});
    file_.Delete();
  }

  DeviceHashes DevicesOf(const std::string& userId) const override {
    return userId == user_.userId ? user_.devices : DeviceHashes();
  }
  void KeepDevices(const std::string& userId, DeviceHashes devices) override {
    devices = Usable(std::move(devices));
    if (devices.empty() || userId != user_.userId || devices == user_.devices) return;
    user_.devices = std::move(devices);
    if (!Save()) engine::Log::Warning("The next sign-in has to tell of the player's devices again");
  }

  Task<bool> OpenStorage(std::string address) override {
    co_return (co_await Ask("OpenStorage", Json::MakeObject({{"address", address}}), user_.token))
        .IsSuccess();
  }

 private:
  struct User {
    std::string userId;
    std::string token;
    // With a provider, by which the user was signed in last; else empty.
    std::string account;
    DeviceHashes devices;
    // Whether a server has led the account to the user.
    bool isConfirmed = false;
    // The unconfirmed user in whose place this one came.
    std::string standIn;
    // Whom another server has led the account to, where the player's tablet may have come first.
    std::string elsewhere;

    void Fields(engine::Fields& f) {
      f("userId", userId);
      f("token", token);
      f("account", account);
      f("devices", devices);
      f("isConfirmed", isConfirmed);
      f("standIn", standIn);
      f("elsewhere", elsewhere);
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

  std::optional<User> OtherBy(const std::string& account) const {
    const auto other = std::ranges::find(others_, account, &User::account);
    return other == others_.end() ? std::nullopt : std::optional(*other);
  }

  const User* OtherOnceNamed(const std::string& userId) const {
    if (userId.empty()) return nullptr;
    for (const auto name : {&User::userId, &User::standIn, &User::elsewhere}) {
      const auto other = std::ranges::find(others_, userId, name);
      if (other != others_.end()) return &*other;
    }
    return nullptr;
  }

  // Whom the account led to here, or somebody new. A server that meets the account for the first time goes on
  // with that user: every server takes in an id that it doesn't know, with its first token. The name is kept
  // before it is told, so that a sign-in whose answer was lost is asked again as the same one.
  User UserOf(const std::string& account) {
    if (user_.account == account) return user_;
    if (auto other = OtherBy(account)) return *other;
    others_.push_back({engine::ToHex(engine::RandomBytes(14)), NewSecret(), account});
    const User user = others_.back();
    if (!Save()) engine::Log::Warning("A lost sign-in would begin another user");
    return user;
  }

  static Task<ServiceAnswer> Ask(std::string call, Json body, std::string token) {
    return CallService({.service = "identity",
                        .call = std::move(call),
                        .body = std::move(body),
                        .token = std::move(token),
                        .timeLimit = 8});
  }

  Task<IdentityAnswer> Enter(std::string call, Json body, std::string token, Yields yields = Yields::No) {
    const int signOutsBefore = signOuts_;
    const ServiceAnswer answer = co_await Ask(call, body, token);
    if (signOuts_ != signOutsBefore) co_return IdentityAnswer{.outcome = Cancelled};
    if (!answer.IsSuccess()) co_return IdentityAnswer{.error = answer.error + ": " + answer.message};
    if (yields == Yields::No || user_.userId.empty()) {
      auto user = engine::FromJson<User>(answer.body);
      user.isConfirmed = !user.account.empty();
      if (!TakeUp(std::move(user))) co_return IdentityAnswer{.error = "Garbled: The answer names no user"};
      if (!Save()) engine::Log::Warning("The sign-in is kept once there is room");
    }
    co_return IdentityAnswer{.outcome = Completed, .userId = user_.userId};
  }

  bool TakeUp(User user) {
    if (user.userId.empty() || user.token.empty()) return false;
    user.devices = Usable(std::move(user.devices));
    GoOnAs(std::move(user));
    return true;
  }

  void GoOnAs(User user) {
    others_.insert(others_.begin(), std::move(user_));
    for (const User& other : others_) {
      if (other.userId == user.userId) {
        // The next sign-in tells the server of those that are known here.
        if (!other.devices.empty()) user.devices = other.devices;
        user.standIn = other.standIn;
        user.elsewhere = other.elsewhere;
      } else if (other.account == user.account && !user.account.empty()) {
        user.standIn = other.isConfirmed ? other.standIn : other.userId;
        user.elsewhere = other.isConfirmed ? other.userId : other.elsewhere;
      }
    }
    std::erase_if(others_, [&](const User& other) {
      return other.userId == user.userId || other.account.empty() || other.account == user.account;
    });
    user_ = std::move(user);
    Backend::Instance().SetIdentityUser(user_.userId, user_.token);
  }

  // False while the disk takes nothing; it is there later, if the game still runs then.
  bool Save() {
    Json json = engine::ToJson(user_);
    json.Set("others", engine::ToJson(others_));
    file_.Write(json.Write());
    return file_.Finish();
  }

  const std::string path_ = Files::PathOf(Files::Folder::Persistent, "Identity/user.json");
  engine::FileWriter file_{path_, engine::FileWriter::Readers::Owner};
  User user_;
  // Who have signed in here by accounts with a provider, or have begun to. All of them, for some may have a
  // game that is nowhere else.
  std::vector<User> others_;
  int signOuts_ = 0;
};

}  // namespace

std::unique_ptr<Identity> Identity::MakeOwn() {
  return std::make_unique<OwnIdentity>();
}

}  // namespace online
