#pragma once

#include "engine/routines/Routine.h"

namespace game {

// After each sign-in: takes the server's name and picture, or tells one that has none those that the player
// had last. Who has never had a name is given one.
engine::Routine CheckProfile();

}  // namespace game
