#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/data/DateTime.h"
#include "online/backend/BackendRecords.h"

namespace game {

// A player who asks to join a team, or asks the own team for lives.
struct ClanRequestUser {
  std::string ClanAdminID;
  std::string ClanIdToJoin;
  std::string ProfileId;
  std::string EntityId;
  // Ticks, UTC.
  std::int64_t Expires = 0;
  std::optional<online::PlayerProfile> PlayerProfile;
  // How many were sent in answer so far.
  int Lives = 0;
  // By the signed-in player, also on another device.
  bool IsAnswered = false;

  // The time that requests go by: the server's once it is known, so that setting the device's gains nothing.
  static engine::DateTime Now();
  bool IsExpired() const;

  void Fields(engine::Fields& f);
};

// An invitation that the signed-in player has.
struct InvitationInfo {
  std::string ClanID;
  engine::DateTime Expires;

  void Fields(engine::Fields& f);
};

// An invitation that the player's team has sent.
struct ClanInvitationInfo {
  std::string EntityId;
  // The entity id once more: an invitation knows no name.
  std::string playerName;
  engine::DateTime Expires;

  void Fields(engine::Fields& f);
};

}  // namespace game
