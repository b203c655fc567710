#pragma once

#include <string_view>
#include <vector>

#include "online/backend/service/TableRule.h"
#include "online/server/teams/Teams.h"

// A member asks the team for lives, and each mate gives one at most. The server does the counting, so that
// two mates who answer at the same moment give two.
namespace online::teams::lives {

inline constexpr int kMostPerRequest = 3;

// The record is the game's; it says until when the request stands. Who asks again before that, as on another
// device, changes only the record: what was given stays given.
void Ask(PlayerCall& call, const Member& asker, engine::Json record);
// Counts in the request and in that player's "HeartsToAdd", once for each mate. A request that is full
// refuses more.
void Give(PlayerCall& call, const Member& giver, std::string_view askerId);
// To the request that stands now.
bool HasGiven(PlayerCall& call, std::string_view giverId, std::string_view askerId);
// The own request, or one that has expired.
void Withdraw(PlayerCall& call, const Member& caller, std::string_view askerId);
// The oldest first, with those that have expired, and with the askers' present names and pictures. The
// records are plain JSON, which the game's codec reads too: to protect a whole team's takes long.
std::vector<TableRow> RequestsOf(PlayerCall& call, std::string_view teamId);

}  // namespace online::teams::lives
