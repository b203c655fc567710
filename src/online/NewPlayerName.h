#pragma once

#include <string>

namespace online {

// "SunnyAcorn42". Its dice are not the game's, which a replay must find untouched.
std::string NewPlayerName();

}  // namespace online
