#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/data/DateTime.h"
#include "online/identity/DeviceHashes.h"

namespace online {

class Transaction;
struct Schema;

// Who can vouch for a person: the identity service itself, or a provider that the person has an account with.
// The numbers are stored.
enum class Issuer { Identity = 0, GamesPlatform = 1, Social = 2, Apple = 3 };

// The users of the identity service, and the tokens that it and the providers gave out. A view of the
// database for the length of one transaction. Of a token only its hash is kept.
class IdentityStore {
 public:
  struct NewUser {
    std::string userId;
    std::string token;
  };

  static Schema Tables();

  IdentityStore(Transaction& db, engine::DateTime now) : db_(db), now_(now) {}

  NewUser CreateUser();
  // Whether the caller is the user, whose token and devices count here from now on. The first who comes with
  // a token of another server is; later ones bring a token that is known here, or know one of the user's
  // hashes.
  bool TakeUp(std::string_view userId, std::string_view token, const DeviceHashes& devices);
  // Whether a token is known that is the user's. A damaged page may have taken all of them, and then the user
  // is taken up as one from elsewhere.
  bool HasUser(std::string_view userId);

  // Hashes of the user's first tokens, for the user's own devices only: they sign in on other servers. The
  // first of all goes wherever a device of the user's goes, so that any two have met it, and any two servers.
  DeviceHashes DevicesOf(std::string_view userId);

  // The subject is a user's id, or the id of an account with the provider.
  std::string IssueToken(Issuer issuer, std::string_view subject);
  // Whom the issuer gave this token to. The games platform's codes work once.
  std::optional<std::string> Redeem(Issuer issuer, std::string_view token);
  // False when the token has signed somebody in before.
  bool MarkUsed(std::string_view token);
  void RevokeTokens(Issuer issuer, std::string_view subject);

  // The user that an account with a provider leads to.
  std::optional<std::string> UserOf(Issuer provider, std::string_view account);
  // Without one, the user is a guest.
  bool HasAccount(std::string_view userId);
  // False when the account has a user already, or the user an account with this provider.
  bool Link(Issuer provider, std::string_view account, std::string_view userId);

 private:
  std::optional<std::string> SubjectOf(Issuer issuer, std::string_view hash);

  Transaction& db_;
  engine::DateTime now_;
};

}  // namespace online
