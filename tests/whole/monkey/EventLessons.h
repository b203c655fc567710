#pragma once

#include <string>

namespace game {

// The events that run for the player and haven't been introduced to him; empty when there are none.
std::string UntoldEvents();

}  // namespace game
