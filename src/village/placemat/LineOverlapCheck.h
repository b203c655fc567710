#pragma once

#include <vector>

#include "foundation/collections/int2.h"

namespace game {

struct LineOverlapCheck {
  // The tiles along the straight line, each sharing a side with the one before: without the start, with the
  // destination.
  static std::vector<int2> GetSquaresInPath(int2 start, int2 destination);
};

}  // namespace game
