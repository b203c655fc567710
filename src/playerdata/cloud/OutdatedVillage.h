#pragma once

#include "engine/routines/Routine.h"

namespace game {

// For when a sync has brought another game than the one that the open village shows: other decorations, and
// another level behind Play. Opens it anew once the player is at rest there. Nothing happens elsewhere.
engine::Routine ReplaceOutdatedVillage();
// For when it has only brought what another device did for the seasonal goal. That may be reached now.
engine::Routine ShowSyncedGoal();

}  // namespace game
