#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/data/DateTime.h"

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
  // Whether the caller is the user. So is the first who comes with a token of another server, which counts
  // here from then on.
  bool TakeUp(std::string_view userId, std::string_view token);
  bool HasUser(std::string_view userId);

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
  void Keep(Issuer issuer, std::string_view hash, std::string_view subject);
  std::optional<std::string> SubjectOf(Issuer issuer, std::string_view hash);

  Transaction& db_;
  engine::DateTime now_;
};

}  // namespace online
