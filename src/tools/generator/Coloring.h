#pragma once

#include <map>

#include "tools/generator/Sketch.h"

namespace game::generator {

// For each zone, which of the level's colours it has.
using Coloring = std::map<int, int>;

// Zones that touch differ wherever the colours are enough, mirror images are alike unless they touch, and
// each colour gets about its share.
Coloring ColorZones(const Sketch& sketch, int colorCount);

}  // namespace game::generator
