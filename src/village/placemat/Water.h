#pragma once

#include <string>

#include "village/placemat/TileSet.h"

namespace game {

// What the ground of a location shows of streams and ponds. Nobody strolls or rests there; a bridge leads
// over the stream.
const TileSet& WaterOf(const std::string& location);

}  // namespace game
