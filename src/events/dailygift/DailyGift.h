#pragma once

namespace game {

// Whether the player has come far enough to get one each day.
bool AreDailyGiftsOpen();

}  // namespace game
