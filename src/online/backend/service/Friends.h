#pragma once

#include "online/backend/service/PlayerCall.h"

// The functions on a player's own list of friends. Their parameter names the other player: {"friendID": id}.
namespace online::friends {

Schema Tables();

// Their ids.
std::vector<std::string> AcceptedOf(PlayerCall& call, std::string_view playerId);
bool AreFriends(PlayerCall& call, const std::string& player, const std::string& other);
// The guest's friends, and requests of both sides, become the caller's.
void TakeOver(PlayerCall& call, const std::string& guest);

engine::Json GetList(PlayerCall& call, const engine::Json& parameter);
engine::Json CheckStatus(PlayerCall& call, const engine::Json& parameter);
// A request stands in the list of who receives it, and only that player can accept it.
engine::Json SendRequest(PlayerCall& call, const engine::Json& parameter);
engine::Json Accept(PlayerCall& call, const engine::Json& parameter);
// From both lists; this also declines a request, or takes one back.
engine::Json Remove(PlayerCall& call, const engine::Json& parameter);
// Removes, and bars requests in both directions.
engine::Json Block(PlayerCall& call, const engine::Json& parameter);
engine::Json Unblock(PlayerCall& call, const engine::Json& parameter);
// For testers, on a server with the setting SERVER_ALLOWS_TESTERS.
engine::Json ForceAdd(PlayerCall& call, const engine::Json& parameter);

}  // namespace online::friends
