#pragma once

#include <memory>
#include <stdexcept>
#include <string>

#include "engine/base/Json.h"
#include "engine/routines/Task.h"
#include "online/Replaceable.h"

namespace online {

class ScoreBoards;

// Why a service refused, or could not be reached.
class GameServicesError : public std::runtime_error {
 public:
  enum class Kind { Authentication, Request };

  GameServicesError(Kind kind, int code, const std::string& message)
      : std::runtime_error(message), kind(kind), code(code) {}

  Kind kind;
  int code;
};

// What the engine's vendor hosts for the game: an account for each device, leaderboards, and values that tune
// the game from afar. On the leaderboards the player of the back-end has one account for all devices.
class GameServices : public Replaceable<GameServices> {
 public:
  struct Fetched {
    bool isFromServer = false;
    // Why there is no configuration, not even that of an earlier run.
    std::string failure;
  };

  static GameServices& Instance() { return *Replaceable::Instance(); }
  static std::unique_ptr<GameServices> MakeOwn();

  // Before anything else: "production" and "staging" have nothing in common. This and signing in throw a
  // GameServicesError for what they cannot do.
  virtual engine::Task<> Initialize(std::string environment) = 0;

  // Comes back to the account of the last run, or makes one.
  virtual engine::Task<> SignInAnonymously() = 0;
  // As the leaderboards name the player: until there is one at the back-end, by the device's account. Empty
  // until somebody is signed in here.
  virtual std::string PlayerId() const = 0;
  // The next one to sign in gets a new account.
  virtual void ClearSessionToken() = 0;

  // The account's name, as far as it is known here.
  virtual std::string PlayerName() const = 0;
  // Asks for it; an account without one is given one on request. Throws a GameServicesError.
  virtual engine::Task<std::string> GetPlayerName(bool mayGenerate) = 0;

  virtual ScoreBoards& Boards() = 0;

  // Whose configuration is fetched; while it is empty, that of the environment's name.
  std::string environmentId;
  virtual engine::Task<Fetched> FetchConfiguration() = 0;
  // An object of all values; until they are fetched, those of the last run.
  virtual const engine::Json& Configuration() const = 0;
};

}  // namespace online
