#pragma once

#include "account/teams/ClanRequestUser.h"

namespace game {

enum class RequestType { JoinRequest = 0, InviteRequest = 1, LivesRequest = 2 };

// Who has asked.
struct InvitationData {
  std::string displayName;
  std::string entityId;
  std::string playerId;
  std::optional<online::PlayerProfile> PlayerProfile;

  void Fields(engine::Fields& f);
};

// A row of the team's requests board.
struct RequestInfo {
  ClanRequestUser Profile;
  game::InvitationData InvitationData;
  RequestType requestType = RequestType::JoinRequest;
  int Lives = 0;  // How many were sent so far.

  void Fields(engine::Fields& f);
};

}  // namespace game
