#pragma once

#include "engine/routines/Routine.h"

namespace game {

// Tells the player, once in a run, that the disk takes nothing. Each further save is another try.
engine::Routine TellOfFullDisk();

}  // namespace game
