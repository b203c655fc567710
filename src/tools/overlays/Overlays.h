#pragma once

namespace game {

// In the corner of all scenes; nothing in a build without cheats.
void ShowFrameRateWithCheats();

}  // namespace game
