#pragma once

#include <functional>

#include "content/records/RewardData.h"

namespace game {

// Gives away the goods of a link: the player sees them first, and the last character or decoration flies onto
// the mat. Calls back when they are granted.
void ShowLinkGift(RewardData goods, std::function<void()> done);

}  // namespace game
