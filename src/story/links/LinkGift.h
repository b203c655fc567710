#pragma once

#include <functional>

#include "content/records/RewardData.h"

namespace game {

// Gives away the goods of a link, and shows them; the last character or decoration flies onto the mat. Calls
// back when all is done.
void ShowLinkGift(RewardData goods, std::function<void()> done);

}  // namespace game
