#pragma once

#include <set>
#include <string>

namespace game {

// The events that run for the player and haven't been introduced to him, each with its id.
std::set<std::string> UntoldEvents();

}  // namespace game
