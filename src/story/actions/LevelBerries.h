#pragma once

#include "engine/routines/Routine.h"

namespace game {

// The last level has paid its berries already. They are taken back, to come again where the player sees them
// fly to their counter, and once only. Before those that a video doubles come its thanks.
engine::Routine BringLevelBerries();

// Returns how many it took: no more than are left, since a debt is forgiven and would refund what was spent.
int TakeBackLevelBerries(int berries);

}  // namespace game
