#pragma once

#include <array>

#include "tools/generator/Campaign.h"
#include "tools/generator/Sketch.h"

namespace game::generator {

// The recipes that a level may use, none of which the five levels before it may. The first is preferred.
using Hand = std::array<const Recipe*, 4>;
const Hand& HandOf(const LevelPlan& plan);

}  // namespace game::generator
