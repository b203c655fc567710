#pragma once

#include "engine/routines/Routine.h"

namespace game {

// The open village has told all its news, and teaches nothing.
bool IsVillageWelcomeOver();
// For when another game has arrived, once the player has left the open village alone for a while.
engine::Routine OpenVillageAnew();
// For a village that opens before the server's time, the boards or the cloud have answered. It shows the
// events that run then, and opens anew, as above, for somebody whose challenge has ended.
engine::Routine ShowLateEvents();

}  // namespace game
