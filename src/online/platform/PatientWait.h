#pragma once

#include <functional>

#include "engine/routines/Routine.h"

namespace online {

// For an answer that another program owes the game. While something of the platform is on the screen the
// player decides, and may take as long as he likes; after that its silence has a limit.
engine::Routine AwaitAnswer(std::function<bool()> hasAnswered, float longestSilence = 20);

}  // namespace online
