/*
 * Keeps tokens and account links in two tables. IssueToken and TakeUp store hashes through Keep,
 * and lookups hash the given token again and compare. Tokens are told apart by issuer, so one that
 * a provider gave out does not count as the identity service's own. Links lead from a provider's
 * account to a user.
 */
#include "online/identity/IdentityStore.h"

#include "online/identity/Secrets.h"
#include "online/server/Database.h"

namespace online {

Schema IdentityStore::Tables() {
  return {"identity", {R"(
    CREATE TABLE identity_tokens (
      hash TEXT PRIMARY KEY, issuer INTEGER NOT NULL, subject TEXT NOT NULL, issued INTEGER NOT NULL,
      used INTEGER NOT NULL DEFAULT 0
    ) WITHOUT ROWID;
    CREATE INDEX identity_tokens_by_subject ON identity_tokens (subject);
    CREATE TABLE identity_links (
      provider INTEGER NOT NULL, account TEXT NOT NULL, user TEXT NOT NULL,
      PRIMARY KEY (provider, account), UNIQUE (provider, user)
    ) WITHOUT ROWID;
  )"}};
}

IdentityStore::NewUser IdentityStore::CreateUser() {
  // Fourteen bytes give an id of 28 hex digits.
  std::string userId = engine::ToHex(engine::RandomBytes(14));
  return {userId, IssueToken(Issuer::Identity, userId)};
}

// A token known here decides alone: it is good for its own user and no other. An unknown token is
// adopted only while the user has no Identity token here; after that, a different unknown token is
// refused.
bool IdentityStore::TakeUp(std::string_view userId, std::string_view token) {
  if (token.empty()) return false;
  const std::string hash = HashOfSecret(token);
  if (const auto subject = SubjectOf(Issuer::Identity, hash)) return *subject == userId;
  if (HasUser(userId)) return false;
  Keep(Issuer::Identity, hash, userId);
  return true;
}

// There is no table of users: a user exists here as long as an Identity token names it.
bool IdentityStore::HasUser(std::string_view userId) {
  return db_
      .One("SELECT 1 FROM identity_tokens WHERE subject = ? AND issuer = ?", userId,
           static_cast<int>(Issuer::Identity))
      .has_value();
}

std::string IdentityStore::IssueToken(Issuer issuer, std::string_view subject) {
  std::string token = NewSecret();
  Keep(issuer, HashOfSecret(token), subject);
  return token;
}

// A plain INSERT, so a hash that is already there is not quietly moved to another subject.
void IdentityStore::Keep(Issuer issuer, std::string_view hash, std::string_view subject) {
  db_.Run("INSERT INTO identity_tokens VALUES (?, ?, ?, ?, 0)", hash, static_cast<int>(issuer), subject,
          now_.UnixMilliseconds());
}

std::optional<std::string> IdentityStore::Redeem(Issuer issuer, std::string_view token) {
  const std::string hash = HashOfSecret(token);
  std::optional<std::string> subject = SubjectOf(issuer, hash);
  // Deleting the row is what makes the code work once: a second Redeem finds no subject.
  if (subject && issuer == Issuer::GamesPlatform) db_.Run("DELETE FROM identity_tokens WHERE hash = ?", hash);
  return subject;
}

std::optional<std::string> IdentityStore::SubjectOf(Issuer issuer, std::string_view hash) {
  auto row = db_.One("SELECT subject FROM identity_tokens WHERE hash = ? AND issuer = ?", hash,
                     static_cast<int>(issuer));
  if (!row) return std::nullopt;
  return row->Text(0);
}

// Test and mark are one statement. The first call changes one row and gives true; the next changes
// none and gives false, as does a token that is not stored.
bool IdentityStore::MarkUsed(std::string_view token) {
  return db_.Run("UPDATE identity_tokens SET used = 1 WHERE hash = ? AND used = 0", HashOfSecret(token)) > 0;
}

// Links stay, so the accounts still lead to the user.
void IdentityStore::RevokeTokens(Issuer issuer, std::string_view subject) {
  db_.Run("DELETE FROM identity_tokens WHERE issuer = ? AND subject = ?", static_cast<int>(issuer), subject);
}

std::optional<std::string> IdentityStore::UserOf(Issuer provider, std::string_view account) {
  auto row = db_.One("SELECT user FROM identity_links WHERE provider = ? AND account = ?",
                     static_cast<int>(provider), account);
  if (!row) return std::nullopt;
  return row->Text(0);
}

bool IdentityStore::HasAccount(std::string_view userId) {
  return db_.One("SELECT 1 FROM identity_links WHERE user = ?", userId).has_value();
}

// IGNORE covers both keys of the table: the account's and the user's with this provider. Repeating
// a link that exists also gives false. A user may have one account with each provider.
bool IdentityStore::Link(Issuer provider, std::string_view account, std::string_view userId) {
  return db_.Run("INSERT OR IGNORE INTO identity_links VALUES (?, ?, ?)", static_cast<int>(provider), account,
                 userId) > 0;
}

}  // namespace online
