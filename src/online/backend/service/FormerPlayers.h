#pragma once

#include <string>
#include <vector>

#include "online/backend/service/PlayerCall.h"

namespace online::formerplayers {

// Whoever signs in may have been others before, and shows their tokens; see Credential. Where nobody vouches
// for such a one, nobody will play as them again: they leave the rankings, and their team, friends and mail
// become the caller's. A copy of that game on another device can go on as them, until it shows the token too.
void GiveWay(PlayerCall& call, const std::vector<std::string>& tokens);

}  // namespace online::formerplayers
