/*
 * Decides which player a caller is, and opens a session as that player. A sign-in passes through
 * SubjectOf, which proves the credential, then OwnerOf, which finds its player, or else
 * CreatePlayer; Welcome then writes the login time, begins the session and fills the answer. The
 * functions share call.playerId: SignIn, SignInWithPassword and Register set it before Welcome,
 * while Link and Unlink need it set already. Ways in are kept as rows of credentials, and for
 * those who registered as a row of passwords.
 */
#include "online/backend/service/Accounts.h"

#include <algorithm>

#include "online/backend/service/Belongings.h"
#include "online/backend/service/Friends.h"
#include "online/backend/service/Profiles.h"
#include "online/backend/service/Sessions.h"
#include "online/identity/IdentityStore.h"
#include "online/identity/Secrets.h"
#include "online/server/boards/Statistics.h"
#include "online/server/teams/Teams.h"

namespace online::accounts {

using namespace engine;
using enum BackendErrorCode;

namespace {

// The stored hashes were made with this count, so another would match none of them.
constexpr int kPasswordRounds = 200'000;
// More than the game links. Each custom id has room for a save.
constexpr std::size_t kMostCredentials = 8;

// Empty for the kinds whose value is itself the subject, so it also tells whether a provider
// stands behind a kind, as Link and Unlink ask. A number outside the enum falls through to the
// refusal.
std::optional<Issuer> IssuerOf(CredentialKind kind) {
  switch (kind) {
    case CredentialKind::CustomId:
    case CredentialKind::AndroidDevice:
      return std::nullopt;
    case CredentialKind::GamesPlatform:
      return Issuer::GamesPlatform;
    case CredentialKind::Social:
      return Issuer::Social;
    case CredentialKind::Apple:
      return Issuer::Apple;
  }
  throw Refusal(MalformedCall, "There is no such kind of credential");
}

std::optional<std::string> OwnerOf(PlayerCall& call, CredentialKind kind, std::string_view subject) {
  auto row = call.db.One("SELECT player FROM credentials WHERE kind = ? AND subject = ?",
                         static_cast<int>(kind), subject);
  if (!row) return std::nullopt;
  return row->Text(0);
}

// Others have seen such an id, so it proves nothing by itself. Who has played alone, or on another server,
// brings a token that this one never issued: it counts from the first time on.
void RequireUsersToken(IdentityStore& identity, const Credential& credential) {
  const std::string &id = credential.value, &token = credential.identityToken;
  // An id without a token passes only while no user has that id; all else is for TakeUp to decide.
  if (token.empty() && !identity.HasUser(id)) return;
  Require(identity.TakeUp(id, token), InvalidToken, "This custom id counts only with its user's token");
}

// Whom the credential proves the caller to be.
std::string SubjectOf(PlayerCall& call, const Credential& credential) {
  IdentityStore identity(call.db, call.now);
  if (std::optional<Issuer> issuer = IssuerOf(credential.kind)) {
    // Here the value is a token, and the subject that Redeem finds in it is what gets stored and
    // looked up.
    std::optional<std::string> subject = identity.Redeem(*issuer, credential.value);
    Require(subject.has_value(), InvalidToken, "The provider did not issue this token");
    return *subject;
  }
  const std::string& id = credential.value;
  RequireText("The id", id);
  if (credential.kind != CredentialKind::CustomId) return id;
  // It would own that player's rows.
  Require(!profiles::Exists(call, id), Forbidden, "A player id cannot be a custom id");
  RequireUsersToken(identity, credential);
  return id;
}

std::vector<CredentialKind> LinkedKinds(PlayerCall& call) {
  std::vector<CredentialKind> kinds;
  for (const Row& row : call.db.All("SELECT kind FROM credentials WHERE player = ?", call.playerId))
    kinds.push_back(static_cast<CredentialKind>(row.Int(0)));
  return kinds;
}

void AddCredential(PlayerCall& call, CredentialKind kind, std::string_view subject) {
  call.db.Run("INSERT INTO credentials VALUES (?, ?, ?)", static_cast<int>(kind), subject, call.playerId);
}

// The ids follow from the way in, so that a game whose account was lost to damage goes on in its new one.
std::string CreatePlayer(PlayerCall& call, const std::string& wayIn) {
  std::string seed = ServerSalt(call.db) + wayIn;
  const auto newId = [&] {
    // Each further id comes from the hash of the whole hash before it, so the same salt and way in
    // give the same row of ids. An id is the first 16 hex digits.
    seed = ToUpperHex(Sha256(seed));
    return seed.substr(0, 16);
  };
  // An id must be neither a player's nor a custom id, for IsOwnId takes both and could not tell
  // them apart. On a clash the next hash is tried, and the entity id comes from the hash after the
  // one chosen.
  std::string id = newId();
  while (profiles::Exists(call, id) || OwnerOf(call, CredentialKind::CustomId, id)) id = newId();
  std::int64_t now = call.now.UnixMilliseconds();
  call.db.Run("INSERT INTO players (id, entity_id, created, last_login) VALUES (?, ?, ?, ?)", id, newId(),
              now, now);
  return id;
}

void AddExtras(PlayerCall& call, const SignInExtras& extras, SignInAnswer& answer) {
  if (extras.accountInfo) answer.accountInfo = profiles::GetAccountInfo(call, {});
  if (extras.profile) answer.profile = profiles::GetProfile(call, {.view = *extras.profile});
  if (extras.statistics) answer.statistics = statistics::AllOf(call, call.playerId);
  if (extras.userData) answer.userData = belongings::GetUserData(call, {}).data;
  if (extras.currencies) answer.currencies = belongings::GetInventory(call, {}).currencies;
}

// A guest whose account turns out to have a game goes on as that player, and nobody as the guest.
void TakeAlongGuest(PlayerCall& call, std::string_view token) {
  IdentityStore identity(call.db, call.now);
  const std::optional<std::string> user = identity.Redeem(Issuer::Identity, token);
  if (!user || identity.HasAccount(*user)) return;
  const std::optional<std::string> guest = OwnerOf(call, CredentialKind::CustomId, *user);
  // Either no player has the guest's id, or the caller has just signed in as the guest and there
  // is nothing to take over.
  if (!guest || guest == call.playerId) return;
  friends::TakeOver(call, *guest);
  teams::TakeOver(call, *guest);
}

SignInAnswer Welcome(PlayerCall& call, bool isNew, const SignInExtras& extras) {
  SignInAnswer answer{.playerId = call.playerId, .newlyCreated = isNew};
  // Read before the update below, or lastLogin would be the time of this very sign-in. The
  // player's row must be there already, for value() throws without it.
  Row player = call.db.One("SELECT entity_id, last_login FROM players WHERE id = ?", call.playerId).value();
  answer.entity = {player.Text(0), kPlayerEntityType};
  if (!isNew) answer.lastLogin = DateTime::FromUnixMilliseconds(player.Int(1));
  call.db.Run("UPDATE players SET last_login = ? WHERE id = ?", call.now.UnixMilliseconds(), call.playerId);
  // Our server takes the one ticket for calls about players and about entities.
  std::string ticket = sessions::Begin(call);
  answer.context = {ticket, call.playerId, ticket, answer.entity.id, answer.entity.type};
  AddExtras(call, extras, answer);
  return answer;
}

}  // namespace

SignInAnswer SignIn(PlayerCall& call, const SignInRequest& request) {
  CredentialKind kind = request.credential.kind;
  std::string subject = SubjectOf(call, request.credential);
  std::optional<std::string> owner = OwnerOf(call, kind, subject);
  Require(owner || request.createAccount, NoSuchAccount, "No account has this credential");
  // The number of the kind goes before the subject, so one text under two kinds gives two
  // different players.
  call.playerId = owner ? *owner : CreatePlayer(call, std::to_string(static_cast<int>(kind)) + subject);
  if (!owner) AddCredential(call, kind, subject);
  TakeAlongGuest(call, request.formerToken);
  return Welcome(call, !owner, request.extras);
}

std::string ServerSalt(Transaction& db) {
  return db.One("SELECT salt FROM password_salt").value().Text(0);
}

// The salt is handed in and not read here, so this needs no transaction. With the server's salt S,
// the name Ann gives the salt Sann, and so does ANN.
std::string HashPassword(const PasswordRequest& request, std::string_view serverSalt) {
  std::string salt(serverSalt);
  // As the table compares names: without the case of ASCII letters.
  for (char c : request.userName) salt += c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
  return ToHex(DeriveKey(request.password, salt, kPasswordRounds, 20));
}

SignInAnswer SignInWithPassword(PlayerCall& call, const PasswordRequest& request, const std::string& hash) {
  // Name and hash are matched in one query, so an unknown name and a wrong password are refused
  // alike.
  auto row =
      call.db.One("SELECT player FROM passwords WHERE user_name = ? AND hash = ?", request.userName, hash);
  Require(row.has_value(), WrongNameOrPassword, "The user name or the password is wrong");
  call.playerId = row->Text(0);
  return Welcome(call, false, request.extras);
}

SignInAnswer Register(PlayerCall& call, const PasswordRequest& request, const std::string& hash) {
  RequireText("The user name", request.userName, 3, 32);
  RequireText("The password", request.password, 6);
  Require(!call.db.One("SELECT 1 FROM passwords WHERE user_name = ?", request.userName), UserNameTaken,
          "This user name is taken");
  // A fresh secret stands for the way in, so these ids cannot be derived again, unlike those made
  // by SignIn.
  call.playerId = CreatePlayer(call, NewSecret());
  call.db.Run("INSERT INTO passwords VALUES (?, ?, ?)", request.userName, hash, call.playerId);
  return Welcome(call, true, request.extras);
}

Nothing Link(PlayerCall& call, const Credential& credential) {
  std::string subject = SubjectOf(call, credential);
  std::optional<std::string> owner = OwnerOf(call, credential.kind, subject);
  // Linking again what is already the caller's succeeds and changes nothing.
  if (owner == call.playerId) return {};
  Require(!owner, LinkedToAnother, "This credential belongs to another account");
  std::vector<CredentialKind> linked = LinkedKinds(call);
  // One credential for each provider, but several of the kinds without one, up to kMostCredentials
  // in all: at eight, a ninth is refused.
  Require(!IssuerOf(credential.kind) || std::ranges::count(linked, credential.kind) == 0, AlreadyLinked,
          "The account is linked to another account of this provider");
  RequireSize("The number of credentials", linked.size() + 1, kMostCredentials);
  AddCredential(call, credential.kind, subject);
  return {};
}

Nothing Unlink(PlayerCall& call, const UnlinkRequest& request) {
  Require(IssuerOf(request.kind).has_value(), Forbidden, "Only a provider's credential can be unlinked");
  std::vector<CredentialKind> linked = LinkedKinds(call);
  Require(std::ranges::count(linked, request.kind) > 0, NotLinked,
          "The account is not linked to this provider");
  // A user name is a way in without a row in credentials, so with one even the last credential may
  // go; without one, the last stays.
  Require(linked.size() > 1 || !profiles::GetAccountInfo(call, {}).userName.empty(), Forbidden,
          "This is the only way into the account");
  // Deleting by kind takes one row, as Link allows one of each provider.
  call.db.Run("DELETE FROM credentials WHERE player = ? AND kind = ?", call.playerId,
              static_cast<int>(request.kind));
  return {};
}

std::vector<std::string> CustomIdsOf(PlayerCall& call, std::string_view playerId) {
  std::vector<std::string> ids;
  for (const Row& row : call.db.All("SELECT subject FROM credentials WHERE player = ? AND kind = ?", playerId,
                                    static_cast<int>(CredentialKind::CustomId)))
    ids.push_back(row.Text(0));
  return ids;
}

bool IsCustomId(PlayerCall& call, std::string_view id) {
  return OwnerOf(call, CredentialKind::CustomId, id).has_value();
}

bool IsOwnId(PlayerCall& call, std::string_view id) {
  // An empty optional equals no string, so an id that nobody has gives false.
  return id == call.playerId || OwnerOf(call, CredentialKind::CustomId, id) == call.playerId;
}

}  // namespace online::accounts
