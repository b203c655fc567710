#pragma once

#include "engine/machine/DateTime.h"

namespace game {

struct IHeart;

// Zero once they are over, and never more than what was granted.
engine::TimeSpan UnlimitedLeft(const IHeart& lives);
// So much from now on.
void SetUnlimitedLeft(IHeart& lives, engine::TimeSpan left);

// On top of what is left. A device that was switched off may have a clock by now to which that seems over, or
// to last longer than it does. So the two are kept apart until somebody tells the time.
void GrantUnlimited(IHeart& lives, engine::TimeSpan duration);
// Once the dates are right.
void KeepLongestUnlimited(IHeart& lives);

}  // namespace game
