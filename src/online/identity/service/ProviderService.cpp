/*
 * Issues tokens for the accounts that callers name, and remembers for each Apple account how it
 * stands with the game. The logins get their token from Vouch; those of Apple also read and write
 * apple_grants, where a login sets Authorized and EndGrant replaces it.
 */
#include "online/identity/IdentityStore.h"
#include "online/identity/Secrets.h"
#include "online/server/Server.h"
#include "online/server/Service.h"

namespace online {
namespace {

using engine::Json;

// Stands in for those who vouch for a person: the games platform, the social network and Apple. Its accounts
// are make-believe and have no passwords: whoever names one is its owner.
class ProviderService : public JsonService {
 public:
  explicit ProviderService(Server& server) : JsonService(server) {
    server.GetDatabase().Define(IdentityStore::Tables());
    server.GetDatabase().Define(
        {"providers",
         {"CREATE TABLE apple_grants (account TEXT PRIMARY KEY, state TEXT NOT NULL) WITHOUT ROWID"}});
    On("GamesCode", [](Call& call) { return Vouch(call, Issuer::GamesPlatform); });
    On("SocialLogin", [](Call& call) { return Vouch(call, Issuer::Social); });
    On("AppleLogin", AppleLogin);
    On("AppleQuickLogin", AppleQuickLogin);
    On("AppleState", [](Call& call) { return Json::MakeObject({{"state", AppleState(call)}}); });
    On("AppleRevoke", [](Call& call) { return EndGrant(call, "Revoked"); });
    On("AppleTransfer", [](Call& call) { return EndGrant(call, "Transferred"); });
  }

 private:
  static const std::string& AccountOf(const Call& call) {
    constexpr std::size_t kLongest = 64;
    const std::string& account = call.body["account"].AsText();
    // The size counts bytes, not letters: 64 pass and 65 do not.
    if (account.empty() || account.size() > kLongest)
      throw ServiceError(400, "NoAccount", "There is no such account");
    return account;
  }

  static Json Vouch(Call& call, Issuer provider) {
    return Json::MakeObject(
        {{"token", IdentityStore(call.db, call.now).IssueToken(provider, AccountOf(call))}});
  }

  static std::string AppleState(Call& call) {
    auto row = call.db.One("SELECT state FROM apple_grants WHERE account = ?", AccountOf(call));
    // An account without a row was never used. The states are spelled like the values of the
    // client's AppleCredentialState.
    return row ? row->Text(0) : "NotFound";
  }

  static Json AppleLogin(Call& call) {
    Json answer = Vouch(call, Issuer::Apple);
    answer.Set("code", NewSecret());
    // Read before the row is written below, or no login would be a first one. After a revocation
    // the next login counts as the first again.
    answer.Set("isFirst", AppleState(call) != "Authorized");
    call.db.Run("REPLACE INTO apple_grants VALUES (?, 'Authorized')", AccountOf(call));
    return answer;
  }

  static Json AppleQuickLogin(Call& call) {
    // Has to come before AppleLogin, which would make any account Authorized.
    if (AppleState(call) != "Authorized")
      throw ServiceError(403, "NotAuthorized", "The account has not been used with this game");
    return AppleLogin(call);
  }

  static Json EndGrant(Call& call, const char* state) {
    // An update adds no row, so an account that was never used stays NotFound instead of becoming
    // Revoked.
    call.db.Run("UPDATE apple_grants SET state = ? WHERE account = ?", state, AccountOf(call));
    // Tokens issued before must not outlast the grant.
    IdentityStore(call.db, call.now).RevokeTokens(Issuer::Apple, AccountOf(call));
    return Json::MakeObject();
  }
};

}  // namespace

std::unique_ptr<Service> MakeProviderService(Server& server) {
  return std::make_unique<ProviderService>(server);
}

}  // namespace online
