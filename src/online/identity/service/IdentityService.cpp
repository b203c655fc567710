/*
 * Turns provider tokens and identity tokens into users, and answers each sign-in with a user id
 * and a token for the calls that follow. A credential is first redeemed for the account behind it,
 * and only then is that account's user looked up, or the account linked to one. The handlers share
 * nothing but the database, since each makes its own store for the call. What they refuse is
 * thrown as a ServiceError.
 */
#include "engine/base/Fields.h"
#include "engine/device/Settings.h"
#include "online/identity/IdentityStore.h"
#include "online/identity/ProviderIds.h"
#include "online/server/Server.h"
#include "online/server/Service.h"

namespace online {
namespace {

using engine::Json;

// Keeps the users that players are known by, and the accounts with providers that lead to them.
class IdentityService : public JsonService {
 public:
  explicit IdentityService(Server& server) : JsonService(server) {
    server.GetDatabase().Define(IdentityStore::Tables());
    On("SignInAnonymously", [](Call& call) {
      const IdentityStore::NewUser user = IdentityStore(call.db, call.now).CreateUser();
      return SignedIn(user.userId, user.token);
    });
    On("SignInWithCredential", SignInWithCredential);
    On("SignInWithCustomToken", SignInWithCustomToken);
    On("Link", Link);
    On("OpenStorage", OpenStorage);
  }

 private:
  // The client reads its user from these names. An empty account lets it keep the one that it has
  // for the same user.
  static Json SignedIn(const std::string& userId, const std::string& token, const std::string& account = {}) {
    return Json::MakeObject({{"userId", userId}, {"token", token}, {"account", account}});
  }

  static Issuer ProviderOf(const Call& call) {
    const std::string& provider = call.body["provider"].AsText();
    if (provider == kAppleProvider) return Issuer::Apple;
    if (provider == kGamesProvider) return Issuer::GamesPlatform;
    if (provider == kSocialProvider) return Issuer::Social;
    throw ServiceError(400, "UnknownProvider", "There is no such provider");
  }

  static std::string SubjectOf(IdentityStore& store, Issuer issuer, const std::string& token) {
    std::optional<std::string> subject = store.Redeem(issuer, token);
    if (!subject) throw ServiceError(401, "InvalidToken", "The token is unknown, used up or revoked");
    return *subject;
  }

  static Json SignInWithCredential(Call& call) {
    IdentityStore store(call.db, call.now);
    const Issuer provider = ProviderOf(call);
    const std::string& token = call.body["token"].AsText();
    const std::string account = SubjectOf(store, provider, token);
    // Redeeming alone is not enough for Apple: a token that cannot be marked as used is refused,
    // although its account was found.
    if (provider == Issuer::Apple && !store.MarkUsed(token))
      throw ServiceError(409, "DuplicateCredential", "Duplicate credential received");
    const std::string name = call.body["provider"].AsText() + "/" + account;
    // An account that has a user already wins over the caller's: a guest who signs in with it
    // changes to that user, and nothing is linked.
    if (std::optional<std::string> userId = store.UserOf(provider, account)) {
      // Each device keeps the token that it has.
      const bool isKnown = store.Redeem(Issuer::Identity, call.Token()) == userId;
      return SignedIn(*userId, isKnown ? call.Token() : store.IssueToken(Issuer::Identity, *userId), name);
    }
    // Who plays as a guest goes on as the same user.
    const std::optional<std::string> guest = store.Redeem(Issuer::Identity, call.Token());
    // A guest is a user without any account. Guest "u5" keeps the id and the token when the first
    // account is linked; had "u5" an account already, the new one would get a user of its own.
    const bool isGuest = guest && !store.HasAccount(*guest);
    const auto user = isGuest ? IdentityStore::NewUser{*guest, call.Token()} : store.CreateUser();
    store.Link(provider, account, user.userId);
    return SignedIn(user.userId, user.token, name);
  }

  static Json SignInWithCustomToken(Call& call) {
    IdentityStore store(call.db, call.now);
    const std::string& token = call.body["token"].AsText();
    // The token goes back as it came, and the client keeps it as its own.
    return SignedIn(SubjectOf(store, Issuer::Identity, token), token);
  }

  static Json Link(Call& call) {
    IdentityStore store(call.db, call.now);
    // The caller comes first: without a valid user there is nothing to link to, and the provider's
    // token is not redeemed.
    const std::string userId = SubjectOf(store, Issuer::Identity, call.Token());
    const Issuer provider = ProviderOf(call);
    const std::string account = SubjectOf(store, provider, call.body["token"].AsText());
    // Linking an account again to the same user succeeds without a write. In the other cases the
    // store is asked to link, and its refusal becomes the 409.
    if (store.UserOf(provider, account) != userId && !store.Link(provider, account, userId))
      throw ServiceError(409, "AlreadyLinked", "Already linked to another account");
    return SignedIn(userId, call.Token());
  }

  static Json OpenStorage(Call& call) {
    if (call.body["address"].AsText() != engine::Settings::Get("IDENTITY_STORAGE_URL"))
      throw ServiceError(404, "NoStorage", "There is no storage at this address");
    // The client looks only at whether the call succeeded, so the answer is empty.
    return Json::MakeObject();
  }
};

}  // namespace

std::unique_ptr<Service> MakeIdentityService(Server& server) {
  return std::make_unique<IdentityService>(server);
}

}  // namespace online
