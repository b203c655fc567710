#pragma once

#include <memory>

#include "content/records/BoosterType.h"
#include "engine/routines/Routine.h"

namespace engine {
struct Sprite;
}

namespace game {

class PriceTag;

// Takes the coins for a booster, and counts it among those that were bought for the level. False, with
// nothing done, when the player has less.
bool PayForBooster(BoosterType booster, const PriceTag& price);

// The one that was bought, or won by a video, until the player has taken it.
engine::Routine ShowBoosterGot(std::shared_ptr<engine::Sprite> picture);

}  // namespace game
