#pragma once

#include "content/records/BoosterType.h"

namespace game {

class PriceTag;

// Takes the coins for a booster, and counts it among those that were bought for the level. False, with
// nothing done, when the player has less.
bool PayForBooster(BoosterType booster, const PriceTag& price);

}  // namespace game
