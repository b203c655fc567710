#pragma once

#include "content/records/BoosterType.h"

namespace game {

// Takes the coins for a booster, and counts it among those that were bought for the level.
void PayForBooster(BoosterType booster, int price);

}  // namespace game
