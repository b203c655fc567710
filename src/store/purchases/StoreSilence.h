#pragma once

#include "engine/routines/Routine.h"

namespace game {

// Until the platform's store has kept silent for so long. While it asks the player it doesn't: he may take as
// long as he likes.
engine::Routine StoreSilence(double seconds);

}  // namespace game
