#pragma once

#include "engine/routines/Routine.h"

namespace game {

// For when a sync has brought levels that the open village doesn't know of. Play leads to the next one at
// once. What else the player's own game has gained is there when they next come home: nothing closes under
// their hand. A village begun anew makes way for that of the player's game once they have left it alone for a
// while.
engine::Routine ReplaceOutdatedVillage(bool isOwnGame);
// For when a sync has brought what another device did for the seasonal goal. That may be reached now.
engine::Routine ShowSyncedGoal();

}  // namespace game
