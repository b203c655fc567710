#pragma once

#include "social/players/PlayerAccount.h"
#include "social/players/PlayerFriends.h"
#include "social/players/PlayerStatistics.h"
#include "social/players/PlayerTeam.h"

namespace game {

// What the back-end knows of the signed-in player, as the sign-in and the team module cached it.
class PfUserDataClass : public PlayerAccount,
                        public PlayerStatistics,
                        public PlayerFriends,
                        public PlayerTeam {};

}  // namespace game
