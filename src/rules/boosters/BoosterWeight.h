#pragma once

#include "content/records/BoosterType.h"

namespace game {

// A booster's share in a random draw.
struct BoosterWeight {
  BoosterType boosterType = BoosterType::None;
  float weight = 0;
};

}  // namespace game
