#pragma once

#include <optional>
#include <string>

#include "online/server/teams/Teams.h"

// The changes of membership that the game can ask for in several ways, each with who may ask. The game
// repeats its steps, so asking for what is so already is no error.
namespace online::teams {

// By an officer, for a player who has applied.
void AcceptApplication(PlayerCall& call, const std::string& teamId, const std::string& playerId);
// By that player, or by a higher role; an owner hands over first. The team's level loses the given share, or
// else the member's level.
void Remove(PlayerCall& call, const std::string& teamId, const std::string& playerId,
            std::optional<int> levelShare = {});
// Officers promote; the owner demotes, or hands over.
void ChangeRole(PlayerCall& call, const std::string& teamId, const std::string& playerId, Role role);

}  // namespace online::teams
