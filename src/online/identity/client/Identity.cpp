/*
 * Signs the player in at the identity service and keeps the resulting user in memory, in a file
 * and in the back-end's client. Each sign-in or link runs through Enter, which sends the call,
 * makes sure that no sign-out came in between, and has TakeUp install the user before Save writes
 * the file. A restart goes through TakeUp as well, with what the file holds.
 */
#include "online/identity/client/Identity.h"

#include "engine/base/Log.h"
#include "engine/files/FileWriter.h"
#include "engine/files/Files.h"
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
    // Text that is no JSON comes back from ParseOrNull as an empty value, so TakeUp turns it down
    // like a user without an id or a token.
    if (kept && !TakeUp(engine::FromJson<User>(ParseOrNull(*kept))) && Files::Move(path_, path_ + ".broken"))
      engine::Log::Error("The signed-in user's file cannot be read and is set aside");
  }

  std::string CurrentUserId() const override { return user_.userId; }

  Task<IdentityAnswer> SignInAnonymously() override {
    // The service makes a new user at each such call. If somebody is signed in by the time it
    // answers, that user stays, and the answer carries their id.
    return Enter("SignInAnonymously", {}, user_.token, Yields::Yes);
  }
  Task<IdentityAnswer> SignInWithCredential(IdentityCredential credential) override {
    return Enter("SignInWithCredential", BodyOf(credential), user_.token);
  }
  Task<IdentityAnswer> SignInWithCustomToken(std::string token) override {
    return Enter("SignInWithCustomToken", Json::MakeObject({{"token", token}}), user_.token);
  }
  Task<IdentityAnswer> Link(IdentityCredential credential) override {
    return Enter("Link", BodyOf(credential), user_.token);
  }

  std::string AccountWith(const std::string& provider) const override {
    // The slash keeps a name from matching the start of a longer one: with "ab/12" kept, "ab"
    // gives "12" and "a" gives nothing.
    return user_.account.starts_with(provider + "/") ? user_.account.substr(provider.size() + 1) : "";
  }
  void SignOut() override {
    // An Enter that still waits compares this count after its answer, and so cannot bring the user
    // back.
    ++signOuts_;
    user_ = {};
    Backend::Instance().SetIdentityUser({}, {});
    file_.Delete();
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

    // The names serve both the file and the service's answer, so they must stay the same as in the
    // service's SignedIn.
    void Fields(engine::Fields& f) {
      f("userId", userId);
      f("token", token);
      f("account", account);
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

  static Task<ServiceAnswer> Ask(std::string call, Json body, std::string token) {
    return CallService({.service = "identity",
                        .call = std::move(call),
                        .body = std::move(body),
                        .token = std::move(token),
                        .timeLimit = 8});
  }

  // The parameters are values because the coroutine goes on after the caller's temporaries are
  // gone.
  Task<IdentityAnswer> Enter(std::string call, Json body, std::string token, Yields yields = Yields::No) {
    const int signOutsBefore = signOuts_;
    const ServiceAnswer answer = co_await Ask(call, body, token);
    if (signOuts_ != signOutsBefore) co_return IdentityAnswer{.outcome = Cancelled};
    if (!answer.IsSuccess()) co_return IdentityAnswer{.error = answer.error + ": " + answer.message};
    if (yields == Yields::No || user_.userId.empty()) {
      if (!TakeUp(engine::FromJson<User>(answer.body)))
        co_return IdentityAnswer{.error = "Garbled: The answer names no user"};
      if (!Save()) engine::Log::Warning("The sign-in is kept once there is room");
    }
    co_return IdentityAnswer{.outcome = Completed, .userId = user_.userId};
  }

  bool TakeUp(User user) {
    // Checked before anything changes, so a refused user leaves the current one in place.
    if (user.userId.empty() || user.token.empty()) return false;
    // Linking and custom tokens are answered without an account. A user who came in by "ab/12" and
    // then links another provider therefore still counts as signed in by "ab/12".
    if (user.userId == user_.userId && user.account.empty()) user.account = user_.account;
    user_ = std::move(user);
    Backend::Instance().SetIdentityUser(user_.userId, user_.token);
    return true;
  }

  // False while the disk takes nothing; it is there later, if the game still runs then.
  bool Save() {
    file_.Write(engine::ToJson(user_).Write());
    return file_.Finish();
  }

  const std::string path_ = Files::PathOf(Files::Folder::Persistent, "Identity/user.json");
  // Made from path_, which must stay declared above it.
  engine::FileWriter file_{path_, engine::FileWriter::Readers::Owner};
  User user_;
  int signOuts_ = 0;
};

}  // namespace

std::unique_ptr<Identity> Identity::MakeOwn() {
  return std::make_unique<OwnIdentity>();
}

}  // namespace online
