#pragma once

#include "playerdata/players/PlayerAccount.h"
#include "playerdata/players/PlayerFriends.h"
#include "playerdata/players/PlayerStatistics.h"
#include "playerdata/players/PlayerTeam.h"

namespace game {

// What the back-end knows of the signed-in player, as the sign-in and the team module cached it.
class PfUserDataClass : public PlayerAccount,
                        public PlayerStatistics,
                        public PlayerFriends,
                        public PlayerTeam {};

}  // namespace game
