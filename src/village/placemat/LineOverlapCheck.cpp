#include "village/placemat/LineOverlapCheck.h"

#include <cstdlib>

namespace game {

std::vector<int2> LineOverlapCheck::GetSquaresInPath(int2 start, int2 destination) {
  const int2 way = destination - start;
  const int across = std::abs(way.x), upright = std::abs(way.y);
  std::vector<int2> path;
  path.reserve(across + upright);
  int2 tile = start;
  for (int i = 0, j = 0; i < across || j < upright;) {
    // Which edge the line crosses first. Through a corner it goes upright, unless rounding says otherwise.
    if (upright == 0 || (across != 0 && (j + 0.5) / upright > (i + 0.5f) / across)) {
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
