#pragma once

#include <string>

#include "engine/data/DateTime.h"

namespace game {

// How the game tells everywhere what is left of a time: "4d 20h", "3h 12m" and, in the last hour, "09:07".
// What is over has "00:00".
std::string TimeLeftText(engine::TimeSpan left);

}  // namespace game
