#pragma once

#include "engine/data/DateTime.h"

namespace game {

struct IHeart;

// Zero once they are over, and never more than what was granted.
engine::TimeSpan UnlimitedLeft(const IHeart& lives);
// So much from now on.
void SetUnlimitedLeft(IHeart& lives, engine::TimeSpan left);

// On top of what is left.
void GrantUnlimited(IHeart& lives, engine::TimeSpan duration);

// Fills those that are missing. The rest go beyond the limit, as far as there is room.
void AddLives(IHeart& lives, int count);

}  // namespace game
