#pragma once

#include "engine/routines/Routine.h"

namespace game {

// For when a sync has brought another game than the one that the open village shows: other decorations, and
// another level behind Play. Opens it anew once the player is at rest there. Nothing happens elsewhere.
engine::Routine ReplaceOutdatedVillage();

}  // namespace game
