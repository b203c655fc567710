#include "village/placemat/LineOverlapCheck.h"

#include <cstdlib>

namespace game {

std::vector<int2> LineOverlapCheck::GetSquaresInPath(int2 start, int2 destination) {
  const int2 way = destination - start;
  const std::int64_t across = std::abs(way.x), upright = std::abs(way.y);
  std::vector<int2> path;
  path.reserve(across + upright);
  int2 tile = start;
  for (std::int64_t i = 0, j = 0; i < across || j < upright;) {
    // Which edge the line crosses first; through a corner it goes upright.
    if ((2 * j + 1) * across > (2 * i + 1) * upright) {
      tile.x += way.x > 0 ? 1 : -1;
      ++i;
    } else {
      tile.y += way.y > 0 ? 1 : -1;
      ++j;
    }
    path.push_back(tile);
  }
  return path;
}

}  // namespace game
