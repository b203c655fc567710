#pragma once

#include "engine/routines/Routine.h"

namespace game {

// For when a sync has brought levels or placements that the open village doesn't know of. Play leads to the
// next level at once. What else the player has gained elsewhere shows once they are at rest: nothing closes
// under their hand. The village opens anew only for somebody who is to be freed, or when it was begun anew
// and the player's own is another; and not before it has been left alone for a while.
engine::Routine UpdateVillage(bool isAnother);
// For a village that opens before the server's time, the boards or the cloud have answered. It shows the
// events that run then, and opens anew, as above, for somebody whose challenge has ended.
engine::Routine ShowLateEvents();
// For when a sync has brought what another device did for the seasonal goal. That may be reached now.
engine::Routine ShowSyncedGoal();

}  // namespace game
