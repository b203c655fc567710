#pragma once

#include <string>

#include "engine/routines/Task.h"
#include "online/Replaceable.h"

namespace online {

// The device's account for games. Ours has a player only where the setting GAMES_PLATFORM_PLAYER names one.
// Every task ends, and in a later frame.
class GamesPlatform : public Replaceable<GamesPlatform> {
 public:
  enum class Status { Success, Cancelled, InternalError };

  static std::unique_ptr<GamesPlatform> MakeOwn();

  virtual engine::Task<Status> Authenticate() = 0;
  // Whom it knows the player for; empty while there is none.
  virtual std::string PlayerId() const = 0;
  // A fresh code by which a server learns, once, who the player is; empty when there is none to be had.
  virtual engine::Task<std::string> RequestServerSideAccess() = 0;
};

}  // namespace online
