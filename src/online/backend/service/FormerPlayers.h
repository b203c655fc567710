#pragma once

#include <string>
#include <vector>

#include "online/backend/service/PlayerCall.h"

namespace online::formerplayers {

// Whoever signs in may have been others before, and shows their tokens; see Credential. Where nobody vouches
// for such a one, nobody will play as them again: they leave the rankings and their team. Once for each
// token, so that a copy of that game on another device can go on.
void GiveWay(PlayerCall& call, const std::vector<std::string>& tokens);

}  // namespace online::formerplayers
