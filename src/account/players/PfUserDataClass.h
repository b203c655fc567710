#pragma once

#include "account/players/PlayerAccount.h"
#include "account/players/PlayerFriends.h"
#include "account/players/PlayerStatistics.h"
#include "account/players/PlayerTeam.h"

namespace game {

// What the back-end knows of the signed-in player, as the sign-in and the team module cached it.
class PfUserDataClass : public PlayerAccount,
                        public PlayerStatistics,
                        public PlayerFriends,
                        public PlayerTeam {};

}  // namespace game
