#pragma once

namespace game {

// Hangs the tools into the game's hooks, for one run and before its services are made. The game itself knows
// none of them, and a release has none.
void InstallTools();

}  // namespace game
