#pragma once

#include "engine/routines/Task.h"

namespace game {

// After each sign-in, and when a choice couldn't be told: tells the server the name and picture that the
// player has chosen since it heard of them last, or else takes its own. Who has never chosen a name is given
// one. Asks again until there is an answer; of several such checks the last one goes on.
engine::Routine CheckProfile();

// Takes the server's name and picture, which another of the player's devices may have changed since.
// False where it can't tell.
engine::Task<bool> FollowOtherDevices();

}  // namespace game
