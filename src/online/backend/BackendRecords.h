#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Json.h"
#include "engine/data/DateTime.h"

namespace engine {
class Fields;
}

// What the back-end and its client tell each other. Both sides read and write these very records, so they
// cannot drift apart.
namespace online {

inline constexpr char kPlayerEntityType[] = "title_player_account";

using TextMap = std::map<std::string, std::string>;
using CurrencyBalances = std::map<std::string, int>;

// A call that asks nothing, or an answer that only says "done".
struct Nothing {
  void Fields(engine::Fields&) {}
};

// A player or a team.
struct EntityKey {
  std::string id;
  std::string type;

  void Fields(engine::Fields& f);
  bool operator==(const EntityKey&) const = default;
};

// Proves who is signed in. It is a secret: never log it.
struct SessionContext {
  std::string sessionTicket;
  std::string playerId;
  std::string entityToken;
  std::string entityId;
  std::string entityType;

  void Fields(engine::Fields& f);
};

struct Statistic {
  std::string name;
  int value = 0;
  // Counts a statistic's resets, from 1; the server sets it.
  int version = 0;

  void Fields(engine::Fields& f);
  bool operator==(const Statistic&) const = default;
};

struct AccountInfo {
  std::string playerId;
  // What the player signs in with; told to nobody else.
  std::string userName;
  std::string displayName;
  engine::DateTime created;

  void Fields(engine::Fields& f);
};

// The parts of a profile that a call wants to see.
struct ProfileView {
  bool displayName = false;
  bool avatarUrl = false;
  bool statistics = false;

  void Fields(engine::Fields& f);
};

struct PlayerProfile {
  std::string playerId;
  std::string displayName;
  // The name of the player's team.
  std::string avatarUrl;
  std::vector<Statistic> statistics;

  void Fields(engine::Fields& f);
};

// --- signing in ---

enum class CredentialKind { CustomId, AndroidDevice, GamesPlatform, Social, Apple };

// One way into an account.
struct Credential {
  CredentialKind kind = CredentialKind::CustomId;
  // The custom or device id; of the other kinds, the code or token that their provider gave.
  std::string value;
  // The client adds this to a custom id that is the id of its identity user.
  std::string identityToken;
  // Of an Android device.
  std::string deviceModel;
  std::string operatingSystem;

  void Fields(engine::Fields& f);
};

// What is to come with the answer of a sign-in.
struct SignInExtras {
  bool accountInfo = false;
  bool userData = false;
  bool statistics = false;
  bool currencies = false;
  std::optional<ProfileView> profile;

  void Fields(engine::Fields& f);
};

struct SignInRequest {
  Credential credential;
  bool createAccount = false;
  SignInExtras extras;
  // Of the identity user as whom the device has played until now. The client adds it: what a guest has, whose
  // account is found, becomes the account's.
  std::string formerToken;
  // When empty, the client's own.
  std::string titleId;

  void Fields(engine::Fields& f);
};

struct PasswordRequest {
  std::string userName;
  std::string password;
  SignInExtras extras;
  std::string titleId;

  void Fields(engine::Fields& f);
};

struct SignInAnswer {
  std::string playerId;
  bool newlyCreated = false;
  std::optional<engine::DateTime> lastLogin;
  EntityKey entity;
  SessionContext context;

  // Each only where it was asked for.
  std::optional<AccountInfo> accountInfo;
  std::optional<PlayerProfile> profile;
  std::optional<std::vector<Statistic>> statistics;
  std::optional<TextMap> userData;
  std::optional<CurrencyBalances> currencies;

  void Fields(engine::Fields& f);
};

struct UnlinkRequest {
  CredentialKind kind = CredentialKind::Social;

  void Fields(engine::Fields& f);
};

// --- a player's things; where a request names a player, the empty id is the caller ---

struct AccountInfoRequest {
  std::string playerId;

  void Fields(engine::Fields& f);
};

struct ProfileRequest {
  std::string playerId;
  ProfileView view;

  void Fields(engine::Fields& f);
};

struct DisplayName {
  std::string displayName;

  void Fields(engine::Fields& f);
};

struct AvatarUrl {
  std::string avatarUrl;

  void Fields(engine::Fields& f);
};

struct StatisticList {
  std::vector<Statistic> statistics;

  void Fields(engine::Fields& f);
};

// Names of statistics or keys of title data; none means all.
struct KeyList {
  std::vector<std::string> keys;

  void Fields(engine::Fields& f);
};

struct UserDataRequest {
  std::string playerId;
  // None means all.
  std::vector<std::string> keys;

  void Fields(engine::Fields& f);
};

struct UserDataUpdate {
  TextMap data;
  // Whether other players may read these entries.
  bool isPublic = false;

  void Fields(engine::Fields& f);
};

struct DataAnswer {
  std::optional<TextMap> data;

  void Fields(engine::Fields& f);
};

// What is added, and in the answer the new balance.
struct CurrencyAmount {
  // Two capital letters.
  std::string currency;
  int amount = 0;

  void Fields(engine::Fields& f);
};

struct Inventory {
  CurrencyBalances currencies;

  void Fields(engine::Fields& f);
};

// --- the rest ---

struct ServerTime {
  engine::DateTime time;

  void Fields(engine::Fields& f);
};

struct PlayerEvent {
  std::string name;
  // An object, or null.
  engine::Json body;

  void Fields(engine::Fields& f);
};

struct FunctionRequest {
  std::string name;
  engine::Json parameter;
  // Whether the call is also kept as an event of the player, by its name alone.
  bool generateEvent = false;

  void Fields(engine::Fields& f);
};

struct FunctionError {
  std::string name;
  std::string message;
  std::string stackTrace;

  void Fields(engine::Fields& f);
};

// A function that ran and failed has changed nothing, and answers with an error in place of a result.
struct FunctionAnswer {
  engine::Json result;
  std::optional<FunctionError> error;

  void Fields(engine::Fields& f);
};

}  // namespace online
