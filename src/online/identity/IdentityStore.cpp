#include "online/identity/IdentityStore.h"

#include "online/identity/Secrets.h"
#include "online/server/Database.h"

namespace online {

Schema IdentityStore::Tables() {
  return {"identity", {R"(
    CREATE TABLE identity_users (id TEXT PRIMARY KEY, created INTEGER NOT NULL) WITHOUT ROWID;
    CREATE TABLE identity_tokens (
      hash TEXT PRIMARY KEY, issuer INTEGER NOT NULL, subject TEXT NOT NULL, issued INTEGER NOT NULL
    ) WITHOUT ROWID;
  )"}};
}

IdentityStore::NewUser IdentityStore::CreateUser() {
  std::string userId = engine::ToHex(engine::RandomBytes(14));
  db_.Run("INSERT INTO identity_users VALUES (?, ?)", userId, now_.UnixMilliseconds());
  return {userId, IssueToken(Issuer::Identity, userId)};
}

bool IdentityStore::HasUser(std::string_view userId) {
  return db_.One("SELECT 1 FROM identity_users WHERE id = ?", userId).has_value();
}

std::string IdentityStore::IssueToken(Issuer issuer, std::string_view subject) {
  std::string token = NewSecret();
  db_.Run("INSERT INTO identity_tokens VALUES (?, ?, ?, ?)", HashOfSecret(token), static_cast<int>(issuer),
          subject, now_.UnixMilliseconds());
  return token;
}

std::optional<std::string> IdentityStore::Redeem(Issuer issuer, std::string_view token) {
  std::string hash = HashOfSecret(token);
  auto row = db_.One("SELECT subject FROM identity_tokens WHERE hash = ? AND issuer = ?", hash,
                     static_cast<int>(issuer));
  if (!row) return std::nullopt;
  if (issuer == Issuer::GamesPlatform) db_.Run("DELETE FROM identity_tokens WHERE hash = ?", hash);
  return row->Text(0);
}

}  // namespace online
