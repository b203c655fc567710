#pragma once

#include "engine/routines/Routine.h"

namespace game {

// After each sign-in: tells the server the name and picture that the player has chosen since it heard of them
// last, or else takes its own. Who has never chosen a name is given one.
engine::Routine CheckProfile();

}  // namespace game
